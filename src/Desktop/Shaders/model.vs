#version 330
layout(location = 0) in vec3 corner;        // -1 to 1 across the box of the mesh
layout(location = 1) in vec2 fold;          // openness, thinness
layout(location = 2) in vec4 direction;
layout(location = 3) in vec4 paintFirst;
layout(location = 4) in vec2 paintNext;
layout(location = 5) in vec4 bone;
layout(location = 6) in vec4 share;
uniform mat4 model, camera;
uniform float reach;
#ifdef POSED
uniform vec4 bones[192];                    // three rows each
#endif
out vec4 paint;
out vec2 paintMore;
#ifdef FLAT
void main() {
#else
uniform mat4 sunCamera;
uniform sampler2D stillShadows;
#include light.glsl
#ifdef PIXEL_LIGHT
out vec3 place, normal, folds;
#else
out vec4 onColor;
out vec3 over;
#endif
uniform float time, outline;

void main() {
#endif
    vec4 p = vec4(corner * reach, 1);
    vec3 n = direction.xyz;
#ifdef POSED
    vec4 x = vec4(0), y = vec4(0), z = vec4(0);
    for (int i = 0; i < 4; i++) {
        int at = int(bone[i] + .5) * 3;
        x += bones[at] * share[i];
        y += bones[at + 1] * share[i];
        z += bones[at + 2] * share[i];
    }
    n = vec3(dot(x.xyz, n), dot(y.xyz, n), dot(z.xyz, n));
    p = vec4(dot(x, p), dot(y, p), dot(z, p), 1);
#endif
    p = model * p;
    paint = paintFirst;
    paintMore = paintNext;
#ifdef FLAT
    gl_Position = camera * p;
#else
    n = normalize(mat3(model) * n);
#ifdef GRASS
    // Only the tips move in the wind.
    const float SWAY = .22;
    p.x += sin(time * 1.7 + p.x * .17 + p.z * .12) * fold.y * SWAY;
    p.z += cos(time * 1.3 + p.x * .12) * fold.y * SWAY * .6;
#endif
#ifdef PIXEL_LIGHT
    p.xyz += n * outline * length(eye - p.xyz);     // the same body, a little thicker, seen from inside
#endif
    gl_Position = camera * p;
    // Shadows of what stands still: drawn once, looked up once a corner.
    vec3 q = (sunCamera * vec4(p.xyz + n * .16, 1)).xyz * .5 + .5;
    float sun = 0.;
#ifdef GRASS
    sun = step(q.z - .002, textureLod(stillShadows, q.xy, 0.).r);
#else
    for (int i = 0; i < 4; i++) sun += step(q.z - .002, textureLod(stillShadows, q.xy + vec2(i & 1, i >> 1) * .004 - .002, 0.).r) * .25;
#endif
#ifdef PIXEL_LIGHT
    place = p.xyz;
    normal = n;
    folds = vec3(fold, sun);
#else
    lightAt(p.xyz, n, fold.x, fold.y, sun, onColor, over);
#endif
#endif
}
