#version 330
// Water without sums: one picture of soft noise that repeats, read twice. Depth and shore give colour, clearness and foam.
in vec4 drift;
in vec3 shore;
in float lost;
out vec4 pixel;
uniform sampler2D noise;
uniform vec3 shallow, deep, foam;
#include view.glsl
void main() {
    float waves = texture(noise, drift.xy).r * .6 + texture(noise, drift.zw).r * .4;
    vec3 color = mix(shallow, deep, clamp(shore.x * 1.2, 0., 1.));
    color = mix(color, shallow * 1.15, clamp((waves - .56) * 14., 0., 1.) * .13);
    color = mix(color, vec3(.9), .05);
    float ring = abs(fract(shore.z) - .5) + (waves - .5) * .22;
    float edge = clamp((.05 + (waves - .5) * .10 - shore.x) * 40. + .5, 0., 1.);
    float rings = clamp((.045 - ring) * 40. + .5, 0., 1.) * clamp(1.4 - shore.y * .7, 0., 1.) * clamp(shore.x * 6., 0., 1.) * .6;
    float white = max(edge, rings);
    vec3 seen = mix(mix(sqrt(color), foam, white), sqrt(hazeColor), lost);
    pixel = vec4(seen, max(clamp(.6 + shore.x * .8, 0., .96), white * .95));
}
