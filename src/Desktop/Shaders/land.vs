#version 330
layout(location = 0) in vec3 corner;
layout(location = 1) in vec2 fold;
layout(location = 2) in vec4 direction;
layout(location = 3) in vec4 paintFirst;
layout(location = 4) in vec2 paintNext;
uniform mat4 shadeCamera, castCamera;
#define NO_LAMPS                            // they are in the picture of the ground
#ifdef FROM_ABOVE
#define NO_HAZE                             // that depends on who looks
#endif
#include light.glsl
#include thing.glsl
// Packed, for each value costs time at every pixel.
out vec4 paint, inPictures, ambient;        // the last: what is light in the shade; w: how much sun there is

// The same triangles are drawn again where shadows lie: they have to meet.
invariant gl_Position;

void main() {
    vec4 p = vec4(through(PLACES, vec4(corner * reach, 1)), 1);
    vec3 n = normalize(turned(PLACES, direction.xyz));
    gl_Position = onPicture(p);
    paint = vec4(paintFirst.zw, paintNext);
    inPictures = vec4((shadeCamera * p).xy, (castCamera * p).xy) * .5 + .5;
#ifdef READY
    ambient = vec4(sqrt(1. - lostAt(length(eye - p.xyz))));
#else
    vec4 lit, dark;
    vec3 over;
    lightAt(p.xyz, n, fold.x, 0., 0., 0., dark, over);
    lightAt(p.xyz, n, fold.x, 0., 1., 0., lit, over);
    ambient = vec4(dark.rgb, (lit.g - dark.g) / sunColor.g);
#endif
}
