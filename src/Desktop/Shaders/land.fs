#version 330
// Ground. Shadows of what stands still come from a picture of the whole place, those of creatures from a small one.
in vec4 paint;
in vec2 paintMore, inShade, inCast;
in vec4 patches;
in vec3 ambient, sunny;
out vec4 pixel;
uniform vec4 colors[7];
uniform sampler2D shade, casts, noise;

vec3 color;
void lay(float inside, int i) {
    float soft = max(fwidth(inside) * .8, colors[i].w);
    color = mix(color, colors[i].rgb, clamp(inside / soft * .5 + .5, 0., 1.));
}

void main() {
    color = colors[0].rgb;
    // Lighter and darker patches run on from one piece of land to the next.
    lay(texture(noise, patches.xy).r - .60, 1); lay(.36 - texture(noise, patches.zw).r, 2); lay(paint.z, 3); lay(paint.w, 4); lay(paintMore.x, 5); lay(paintMore.y, 6);
    vec2 moving = texture(casts, inCast).rg;          // red: in the shadow of a creature, green: close below one
    float sun = texture(shade, inShade).r * (1. - moving.r * .85);
    vec3 light = color * (ambient + sunny * sun) * (1. - moving.g * .45);
    vec3 beyond = max(light - .72, 0.);
    pixel = vec4(sqrt(min(light, .72) + beyond / (1. + beyond * 3.57)), 0);
}
