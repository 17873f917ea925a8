#version 330
// Eyes, mouths and cheeks as formulas, so that a blink or a mood is a number. Paint: x, y (-1 to 1), kind, side.
in vec4 paint;
in float lit;
out vec4 pixel;
#include thing.glsl
#define iris colors(0).rgb
#define ink colors(1).rgb
#define white colors(2).rgb
#define tongue colors(3).rgb
#define cheek colors(4).rgb
#define eyeShape int(thing[8].x)            // 0 big, 1 ring, 2 bead, 3 button, 4 glow, 5 wave
#define eyeMood int(thing[8].y)             // 0 open, 1 happy, 2 closed, 3 hurt
#define mouth int(thing[8].z)               // 0 smile, 1 cat, 2 open, 3 round, 4 frown, 5 fang
#define irisSize thing[9].xy                // radius, slit pupil 0 to 1
#define lid thing[9].zw                     // lowered 0 to 1, frown

vec3 color;
float cover;

float part(float distance) { return clamp(.5 - distance / max(fwidth(distance), 1e-4), 0., 1.); }
void lay(vec3 over, float distance) { color = mix(color, over, part(distance)); }

float line(vec2 p, vec2 a, vec2 b) {
    vec2 q = p - a, r = b - a;
    return length(q - r * clamp(dot(q, r) / dot(r, r), 0., 1.));
}
// y = height + bend * x * x, for |x| up to width
float bow(vec2 p, float bend, float width, float height) {
    float x = clamp(p.x, -width, width);
    for (int i = 0; i < 3; i++) {
        float step = ((p.x - x) + (p.y - height - bend * x * x) * 2. * bend * x) / (1. + 4. * bend * bend * x * x);
        x = clamp(x + step, -width, width);
    }
    return length(p - vec2(x, height + bend * x * x));
}
void glints(vec2 p, float size) {
    lay(vec3(1), length((p - vec2(-.30, .40) * size) * vec2(1., .9)) - .29 * size);
    color = mix(color, vec3(1), part(length(p - vec2(.30, -.42) * size) - .13 * size) * .75);
}

void openEye(vec2 p, float side) {
    color = ink;
    cover = part(length(p) - .97);
    float size = irisSize.x;
    if (eyeShape == 0) {                                            // big and dark, the color gathers below
        lay(mix(ink, iris, smoothstep(.35, -.85, p.y) * .95), length(p * vec2(1.08, 1.)) - .84);
        color = mix(color, ink, part(length((p - vec2(0, .06)) * vec2(mix(1., 2.4, irisSize.y), 1.)) - .50) * .9);
        glints(p, 1.);
    } else if (eyeShape == 1 || eyeShape == 5) {                    // white with an iris
        lay(mix(white, white * vec3(.72, .76, .88), smoothstep(.1, .95, p.y)), length(p) - .86);
        lay(ink, length(p) - size);
        lay(mix(iris * .45, iris * 1.25, smoothstep(.5, -.6, p.y / size)), length(p) - size + .10);
        if (eyeShape == 1) lay(ink, length(p * vec2(mix(1., 2.6, irisSize.y), 1.)) - size * .52);
        else lay(ink, min(bow(p - vec2(-.24, .02), 2.2, .24, -.16), bow(p - vec2(.24, .02), 2.2, .24, -.16)) - .10);
        glints(p + vec2(0, eyeShape == 5 ? -.12 : 0.), size);
    } else if (eyeShape == 2) {                                     // small and black
        cover = part(length(p) - .80);
        lay(mix(ink, iris, .5), length(p - vec2(.12, -.18)) - .46);
        lay(ink, length(p - vec2(.06, -.08)) - .44);
        lay(vec3(1), length(p - vec2(-.24, .30)) - .24);
    } else if (eyeShape == 3) {                                     // sewn on
        lay(mix(iris * .62, iris * .95, smoothstep(-.8, .8, p.y)), length(p) - .88);
        lay(mix(iris * 1.22, iris * .92, smoothstep(.6, -.6, p.y)), length(p) - .66);
        vec2 hole = abs(p);
        lay(ink, length(hole - .25) - .14);
        lay(white, min(line(p, vec2(-.25), vec2(.25)), line(p, vec2(-.25, .25), vec2(.25, -.25))) - .055);
        color = mix(color, vec3(1), part(abs(length(p) - .77) - .045) * smoothstep(.1, .8, p.y - p.x * .6) * .8);
    } else {                                                        // lit from within
        cover = part(length(p * vec2(1.25, 1.)) - .95);
        color = mix(iris, vec3(1.15, 1.08, .92), smoothstep(.75, .0, length(p * vec2(1.25, 1.) + vec2(0, .12))));
    }
    if (lid.x > .02 || abs(lid.y) > .02) {                          // skin shows above the lid, a dark lash follows it
        float above = p.y - (1.05 - 2. * lid.x + lid.y * .55 * p.x * side - .42 * p.x * p.x * (1. - lid.x));
        float lash = part(abs(above) - .10) * part(length(p) - 1.02);
        cover = max(cover * part(above), lash);
        color = mix(color, ink, lash);
    }
}

void eyeOf(vec2 p, float side) {
    color = ink;
    if (eyeMood == 0) openEye(p, side);
    else if (eyeMood == 1) cover = part(bow(p, -.75, .72, .38) - .14);
    else if (eyeMood == 2) cover = part(bow(p, .55, .74, -.35) - .12);
    else {
        p.x *= side;
        cover = part(min(line(p, vec2(.62, .5), vec2(-.5, 0)), line(p, vec2(.62, -.5), vec2(-.5, 0))) - .13);
    }
}

void mouthOf(vec2 p) {
    color = ink;
    if (mouth == 0) cover = part(bow(p, .55, .80, -.25) - .105);
    else if (mouth == 1) cover = part(min(bow(p - vec2(-.42, 0), .95, .42, -.22), bow(p - vec2(.42, 0), .95, .42, -.22)) - .10);
    else if (mouth == 2) {
        float inside = max(length(p * vec2(1.1, 1.) - vec2(0, .28)) - .92, p.y - .30 - .12 * p.x * p.x);
        cover = part(inside);
        lay(tongue * .35, inside + .12);
        lay(tongue, max(length((p - vec2(0, -.62)) * vec2(.9, 1.)) - .50, inside + .12));
    } else if (mouth == 3) {
        float inside = length((p - vec2(0, -.1)) * vec2(1.5, 1.1)) - .55;
        cover = part(inside);
        lay(tongue * .4, inside + .14);
    } else if (mouth == 4) cover = part(bow(p, -.5, .62, 0.) - .105);
    else {
        cover = part(bow(p, .35, .80, -.15) - .10);
        vec2 q = vec2(abs(p.x) - .45, p.y + .10);
        float fang = part(max(abs(q.x) * 1.9 - q.y * .9 - .30, q.y));
        color = mix(color, white, fang * (1. - cover));
        cover = max(cover, fang);
    }
}

void main() {
    if (fade > 0.) {
        vec2 hole = fract(gl_FragCoord.xy * .125 + vec2(0, floor(gl_FragCoord.x * .125) * .5)) - .5;
        if (length(hole) < fade * .78) discard;
    }
    vec2 p = paint.xy;
    int kind = int(paint.z + .5);
    if (kind == 0) eyeOf(p, paint.w);
    else if (kind == 1) mouthOf(p);
    else {
        color = cheek;
        cover = smoothstep(1., .15, length(p)) * .62;
    }
    if (cover < .004) discard;
    bool isLamp = kind == 0 && eyeShape == 4 && eyeMood == 0;
    vec3 seen = color * (isLamp ? 1.2 : lit) * multiply;
    vec3 beyond = max(seen - .72, 0.);
    pixel = vec4(sqrt(min(seen, .72) + beyond / (1. + beyond * 3.57)), cover * (1. - tint.a));
}
