#version 330
// Ground. Shadows of what stands still come from a picture of the whole place, those of creatures from a small one.
in vec4 paint, inPictures, ambient;
out vec4 pixel;
uniform sampler2D shade, casts;
uniform vec3 glow;                          // the colour of the lamps here
#include view.glsl
#include thing.glsl
#define KEPT .75                            // the picture from above has room for light that is brighter than the screen
#define sharpness velvet                    // pixels for a step of paint; the camera is about as far from all of the land

vec3 color;
void lay(float inside, int i) { color = mix(color, colors(i).rgb, clamp(inside * sharpness + .5, 0., 1.)); }

void main() {
#ifdef SHADED
    vec2 moving = texture(casts, inPictures.zw).rg;           // red: in the shadow of a creature, green: close below one
#else
    const vec2 moving = vec2(0);
#endif
#ifdef READY
    // Painted from above, with its light; alpha says how much of that comes from the sun.
    vec4 ground = texture(shade, inPictures.xy);
    vec3 bright = ground.rgb * (ambient.x / KEPT);
#ifdef SHADED
    bright *= sqrt((1. - ground.a * moving.r * .85) * (1. - moving.g * .45));
#endif
    // The limit below, for roots: after the haze, or bright ground would end in a seam where the next piece is drawn as it is seen.
    vec3 above = max(bright - .8485, 0.);
    pixel = vec4(min(bright, .8485) + above / (1. + above * 6.1), 0);
#else
    vec4 still = texture(shade, inPictures.xy);               // sun, lighter and darker patches, lamps
    color = colors(0).rgb;
    color = mix(mix(color, colors(1).rgb, still.g), colors(2).rgb, still.b);
#ifdef PAINTED
    lay(paint.x, 3); lay(paint.y, 4);
    lay(paint.z, 5); lay(paint.w, 6);
#endif
    vec3 light = color * (ambient.rgb + sunColor * (ambient.w * still.r * (1. - moving.r * .85)) + glow * still.a) * (1. - moving.g * .45);
#ifdef FROM_ABOVE
    float sunny = sunColor.g * ambient.w * still.r;
    pixel = vec4(sqrt(light) * KEPT, sunny / (ambient.g + sunny + glow.g * still.a + .001));
#else
    vec3 beyond = max(light - .72, 0.);
    pixel = vec4(sqrt(min(light, .72) + beyond / (1. + beyond * 3.57)), 0);
#endif
#endif
}
