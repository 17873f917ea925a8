#version 330
// Red: 1 in the sun, 0 in the shadow. Green and blue: distance to the border of lighter and darker patches, .5 on it. Alpha: how near lamps are.
in vec3 inMap, place;
in vec4 patches;
out vec4 pixel;
uniform sampler2D stillShadows, noise;
uniform vec4 lampPlace[32];                 // place and reach
uniform int lamps;
uniform float sample1;                      // size of a sample in the map
void main() {
    float sun = 0.;
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
            sun += step(inMap.z - .0016, texture(stillShadows, inMap.xy + vec2(x, y) * sample1).r);
    vec2 inside = vec2(texture(noise, patches.xy).r - .60, .36 - texture(noise, patches.zw).r);
    float glow = 0.;
    for (int i = 0; i < lamps; i++) {
        float near = max(0., 1. - length(lampPlace[i].xyz - place) / lampPlace[i].w);
        glow += near * near;
    }
    pixel = vec4(sun / 9., inside * 2. + .5, min(glow, 1.));
}
