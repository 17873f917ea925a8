#version 330
out vec4 pixel;
uniform vec4 ink;
void main() { pixel = ink; }
