#version 330
// Lays what never changes over the land, seen from straight above.
layout(location = 0) in vec3 corner;
uniform mat4 model, camera, sunCamera;
uniform float reach;
out vec3 inMap, place;
out vec4 patches;
void main() {
    vec4 p = model * vec4(corner * reach, 1);
    gl_Position = camera * p;
    inMap = (sunCamera * vec4(p.xyz, 1)).xyz * .5 + .5;
    place = p.xyz;
    vec2 turned = vec2(p.x * .8 - p.z * .6, p.x * .6 + p.z * .8);      // against the sides of the chips
    patches = vec4(turned * .021, turned.yx * .030 + vec2(.4, .1));
}
