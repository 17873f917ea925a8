#version 330
layout(location = 0) in vec3 corner;
layout(location = 1) in vec2 fold;
layout(location = 2) in vec4 direction;
layout(location = 3) in vec4 paintFirst;
layout(location = 4) in vec2 paintNext;
uniform mat4 model, camera, shadeCamera, castCamera;
uniform float reach;
#include light.glsl
out vec4 paint;
out vec2 paintMore, inShade, inCast;
out vec3 ambient, sunny;

void main() {
    vec4 p = model * vec4(corner * reach, 1);
    vec3 n = normalize(mat3(model) * direction.xyz);
    gl_Position = camera * p;
    paint = paintFirst;
    paintMore = paintNext;
    inShade = (shadeCamera * p).xy * .5 + .5;
    inCast = (castCamera * p).xy * .5 + .5;
    vec4 lit, dark;
    vec3 over;
    lightAt(p.xyz, n, fold.x, 0., 0., dark, over);
    lightAt(p.xyz, n, fold.x, 0., 1., lit, over);
    ambient = dark.rgb;
    sunny = lit.rgb - dark.rgb;
}
