#version 330
// Red: 1 in the sun, 0 in the shadow. Green and blue: how much of the lighter and darker patches is woven in. Alpha: how near lamps are.
in vec3 inMap, place;
in vec4 patches;
out vec4 pixel;
uniform sampler2D stillShadows, noise;
uniform vec4 lampPlace[32];                 // place and reach
uniform int lamps;
uniform float sample1;                      // size of a sample in the map
void main() {
    // Four by four samples, the outer ones as far as they lie within the three by three around this place: no steps remain.
    vec2 part = fract(inMap.xy / sample1 - .5);
    vec4 across = vec4(1. - part.x, 1, 1, part.x), up = vec4(1. - part.y, 1, 1, part.y);
    float sun = 0.;
    for (int y = 0; y < 4; y++)
        for (int x = 0; x < 4; x++)
            sun += across[x] * up[y] * step(inMap.z - .0011, texture(stillShadows, inMap.xy + (vec2(x, y) - 1. - part) * sample1).r);
    vec2 bent = vec2(texture(noise, patches.zw * .7).r, texture(noise, patches.wz * .7).r) - .5;     // or the noise would show its grid in straight borders
    vec2 inside = vec2(texture(noise, patches.xy + bent * .3).r - .60, .36 - texture(noise, patches.zw + bent * .3).r);
    float glow = 0.;
    for (int i = 0; i < lamps; i++) {
        float near = max(0., 1. - length(lampPlace[i].xyz - place) / lampPlace[i].w);
        glow += near * near;
    }
    pixel = vec4(sun / 9., smoothstep(-.06, .06, inside) * .75, min(glow, 1.));
}
