#version 330
// Red: 1 in the sun, 0 in the shadow. Green and blue: distance to the border of lighter and darker patches, .5 on it.
in vec3 inMap;
in vec4 patches;
out vec4 pixel;
uniform sampler2D stillShadows, noise;
uniform float sample1;                      // size of a sample in the map
void main() {
    float sun = 0.;
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
            sun += step(inMap.z - .0016, texture(stillShadows, inMap.xy + vec2(x, y) * sample1).r);
    vec2 inside = vec2(texture(noise, patches.xy).r - .60, .36 - texture(noise, patches.zw).r);
    pixel = vec4(sun / 9., inside * 2. + .5, 1);
}
