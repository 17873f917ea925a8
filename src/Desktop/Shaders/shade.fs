#version 330
in vec3 inMap;
out vec4 pixel;
uniform sampler2D stillShadows;
uniform float step1;                        // size of a sample in the map
void main() {
    float sun = 0.;
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
            sun += step(inMap.z - .0016, texture(stillShadows, inMap.xy + vec2(x, y) * step1).r);
    pixel = vec4(sun / 9.);
}
