#version 330
in vec4 paint;
in vec2 paintMore;
out vec4 pixel;
#include thing.glsl
#include light.glsl
#ifdef PIXEL_LIGHT
in vec3 position, normal, folds;
#else
in vec4 onColor;
in vec3 over;
#endif

const vec3 WARMER = vec3(1, .80, .42);

vec3 color;
vec2 surface;

// A colour lies wherever its distance is positive; fwidth keeps the border one pixel wide at any size.
void lay(float inside, int i) {
    float soft = max(fwidth(inside) * .8, colors(i).w), part = clamp(inside / soft * .5 + .5, 0., 1.);
    color = mix(color, colors(i).rgb, part);
    surface = mix(surface, surfaces(i), part);
}

void main() {
#ifdef FADING
    // In small round holes that grow.
    vec2 hole = fract(gl_FragCoord.xy * .125 + vec2(0, floor(gl_FragCoord.x * .125) * .5)) - .5;
    if (length(hole) < fade * .78) discard;
#endif
    color = colors(0).rgb;
    surface = surfaces(0);
#if COLORS > 1
    lay(paint.x, 1);
#endif
#if COLORS > 2
    lay(paint.y, 2);
#endif
#if COLORS > 3
    lay(paint.z, 3);
#endif
#if COLORS > 4
    lay(paint.w, 4);
#endif
#if COLORS > 5
    lay(paintMore.x, 5);
#endif
#if COLORS > 6
    lay(paintMore.y, 6);
#endif
#ifdef PIXEL_LIGHT
    if (outline > 0.) {                     // a dark tone of the colour itself
        pixel = vec4(mix(toScreen(color * sqrt(color) * .3 * multiply), tint.rgb * WARMER, tint.a), mark);
        return;
    }
    vec4 onColor;
    vec3 over, n = normalize(normal), toEye = normalize(eye - position);
    lightAt(position, n, folds.x, folds.y, folds.z, velvet, onColor, over);
    float shine = max(dot(n, normalize(sunDirection + toEye)), 0.);
    over += sunColor * pow(shine, mix(14., 120., surface.x)) * (surface.x * .75 + .035) * folds.z;
#endif
    // Shade is more saturated, not greyer.
    vec3 seen = color * mix(sqrt(sqrt(color)), vec3(1), onColor.w) * onColor.rgb + over;
    seen = mix(seen, color * 1.25, surface.y) * multiply;
    vec3 light = tint.rgb;
#ifdef PIXEL_LIGHT
    if (tint.a > 0.) {                      // who is all light still has a soft rim
        float edge = 1. - clamp(dot(n, toEye), 0., 1.);
        light *= mix(vec3(1), WARMER, edge * edge);
    }
#endif
    pixel = vec4(mix(toScreen(seen), light, tint.a), mark);
}
