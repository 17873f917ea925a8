#version 330
// Eyes, mouths and cheeks lie on small sheets that move with the skin.
layout(location = 0) in vec3 corner;
layout(location = 2) in vec4 direction;
layout(location = 3) in vec4 sheet;         // place on the sheet, kind, side
layout(location = 5) in vec4 bone;
layout(location = 6) in vec4 share;
#include view.glsl
#include thing.glsl
out vec4 paint;
out float lit;

void main() {
    vec4 p = vec4(corner * reach, 1), x = vec4(0), y = vec4(0), z = vec4(0);
    for (int i = 0; i < 4; i++) {
        int at = int(bone[i] + .5) * 3 + FIRST_BONE;
        x += thing[at] * share[i];
        y += thing[at + 1] * share[i];
        z += thing[at + 2] * share[i];
    }
    vec3 n = direction.xyz;
    n = normalize(turned(PLACES, vec3(dot(x.xyz, n), dot(y.xyz, n), dot(z.xyz, n))));
    gl_Position = onPicture(vec4(through(PLACES, vec4(dot(x, p), dot(y, p), dot(z, p), 1)), 1));
    const float RANGE = 4.;
    paint = sheet * RANGE;
    lit = mix(.62, 1., clamp(dot(n, sunDirection) * .6 + .6, 0., 1.));
}
