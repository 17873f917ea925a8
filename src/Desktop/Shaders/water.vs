#version 330
layout(location = 0) in vec3 corner;
layout(location = 3) in vec4 paint;         // depth, distance from the shore, what foam adds to that
#include view.glsl
#include thing.glsl
out vec4 drift;
out float lost;                             // to the haze
out vec3 shore;                             // depth, distance, distance that wanders inwards

void main() {
    vec4 p = vec4(through(PLACES, vec4(corner * reach, 1)), 1);
    gl_Position = onPicture(p);
    lost = clamp((length(eye - p.xyz) - haze.x) * haze.y, 0., .92);
    drift = p.xzxz * vec4(.022, .075, .05, .15) + time * vec4(.030, .012, -.024, .036);
    shore = vec3(paint.x, paint.y + paint.z, paint.y - time * .22 / 4.) * 4.;
}
