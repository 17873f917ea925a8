#version 330
layout(location = 0) in vec3 corner;        // -1 to 1 across the box of the mesh
layout(location = 1) in vec2 fold;          // openness, thinness
layout(location = 2) in vec4 direction;
layout(location = 3) in vec4 paintFirst;
layout(location = 4) in vec2 paintNext;
layout(location = 5) in vec4 bone;
layout(location = 6) in vec4 share;
#include thing.glsl
out vec4 paint;
out vec2 paintMore;
#ifdef FLAT
#include view.glsl

void main() {
#else
uniform sampler2D stillShadows;
#include light.glsl
#ifdef PIXEL_LIGHT
out vec3 position, normal, folds;
#else
out vec4 onColor;
out vec3 over;
#endif

void main() {
#endif
    vec4 p = vec4(corner * reach, 1);
    vec3 n = direction.xyz;
#ifdef POSED
    vec4 x = vec4(0), y = vec4(0), z = vec4(0);
    for (int i = 0; i < 4; i++) {
        int at = int(bone[i] + .5) * 3 + FIRST_BONE;
        x += thing[at] * share[i];
        y += thing[at + 1] * share[i];
        z += thing[at + 2] * share[i];
    }
    n = vec3(dot(x.xyz, n), dot(y.xyz, n), dot(z.xyz, n));
    p = vec4(dot(x, p), dot(y, p), dot(z, p), 1);
    const int place = PLACES;
#else
    int place = PLACES + gl_InstanceID * 3;
#endif
    p.xyz = through(place, p);
    paint = paintFirst;
    paintMore = paintNext;
#ifdef FLAT
    gl_Position = onPicture(p);
#else
    n = normalize(turned(place, n));
#ifdef GRASS
    // Only the tips move in the wind.
    const float SWAY = .22;
    p.x += sin(time * 1.7 + p.x * .17 + p.z * .12) * fold.y * SWAY;
    p.z += cos(time * 1.3 + p.x * .12) * fold.y * SWAY * .6;
#endif
#ifdef PIXEL_LIGHT
    p.xyz += n * outline * length(eye - p.xyz);     // the same body, a little thicker, seen from inside
#endif
    gl_Position = onPicture(p);
    // Shadows of what stands still: drawn once, looked up once a corner.
    vec3 q = inStillShadows(vec4(p.xyz + n * .16, 1));
    float sun = 0.;
#ifdef GRASS
    sun = step(q.z - .002, textureLod(stillShadows, q.xy, 0.).r);
#else
    for (int i = 0; i < 4; i++) sun += step(q.z - .002, textureLod(stillShadows, q.xy + vec2(i & 1, i >> 1) * .004 - .002, 0.).r) * .25;
#endif
#ifdef PIXEL_LIGHT
    position = p.xyz;
    normal = n;
    folds = vec3(fold, sun);
#else
    lightAt(p.xyz, n, fold.x, fold.y, sun, velvet, onColor, over);
#endif
#endif
}
