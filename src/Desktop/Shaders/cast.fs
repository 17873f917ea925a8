#version 330
in vec4 paint;
out vec4 pixel;
uniform vec4 ink;
void main() {
#ifdef SOFT
    pixel = vec4(ink.rgb * smoothstep(0., .9, paint.x), 1);
#else
    pixel = ink;
#endif
}
