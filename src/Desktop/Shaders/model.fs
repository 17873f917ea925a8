#version 330
in vec4 paint;
in vec2 paintMore;
out vec4 pixel;
uniform vec4 colors[7];                     // w: softness of its border
uniform vec4 surfaces[7];                   // gloss, glow
uniform vec4 tint;                          // laid over everything, in colours of the screen
uniform vec4 multiply;                      // what the material asks for; w lets the background through
uniform float mark;                         // tells the last pass what to draw a line around, or how solid a thing is
uniform float outline;
uniform float fade;                         // how much is gone
#include light.glsl
#ifdef PIXEL_LIGHT
in vec3 place, normal, folds;
#else
in vec4 onColor;
in vec3 over;
#endif

const vec3 WARMER = vec3(1, .80, .42);

vec3 color;
vec2 surface;

// A colour lies wherever its distance is positive; fwidth keeps the border one pixel wide at any size.
void lay(float inside, int i) {
    float soft = max(fwidth(inside) * .8, colors[i].w), part = clamp(inside / soft * .5 + .5, 0., 1.);
    color = mix(color, colors[i].rgb, part);
    surface = mix(surface, surfaces[i].xy, part);
}

void main() {
#ifdef FADING
    // In small round holes that grow.
    vec2 hole = fract(gl_FragCoord.xy * .125 + vec2(0, floor(gl_FragCoord.x * .125) * .5)) - .5;
    if (length(hole) < fade * .78) discard;
#endif
    color = colors[0].rgb;
    surface = surfaces[0].xy;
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
        pixel = vec4(mix(toScreen(color * sqrt(color) * .3 * multiply.rgb), tint.rgb * WARMER, tint.a), mark);
        return;
    }
    vec4 onColor;
    vec3 over, n = normalize(normal), toEye = normalize(eye - place);
    lightAt(place, n, folds.x, folds.y, folds.z, onColor, over);
    float shine = max(dot(n, normalize(sunDirection + toEye)), 0.);
    over += sunColor * pow(shine, mix(14., 120., surface.x)) * (surface.x * .75 + .035) * folds.z;
#endif
    // Shade is more saturated, not greyer.
    vec3 seen = color * mix(sqrt(sqrt(color)), vec3(1), onColor.w) * onColor.rgb + over;
    seen = mix(seen, color * 1.25, surface.y) * multiply.rgb;
    vec3 light = tint.rgb;
#ifdef PIXEL_LIGHT
    if (tint.a > 0.) {                      // who is all light still has a soft rim
        float edge = 1. - clamp(dot(n, toEye), 0., 1.);
        light *= mix(vec3(1), WARMER, edge * edge);
    }
#endif
    pixel = vec4(mix(toScreen(seen), light, tint.a), mark);
}
