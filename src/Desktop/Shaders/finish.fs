#version 330
// The last pass over the scene: soft edges, lines around creatures, tone. texelFetch is the cheap kind of read.
// Edges: find the direction across which the green changes, average along the other one.
// Lines: creatures leave 1 in alpha, opponents .86, small ones up to .965, the rest 0. What is empty and touches a creature belongs to its line, which is dark.
// That of opponents is coral and twice as wide: it lies on both sides of the border, also where they stand before somebody else.
in vec2 fragTexCoord;
out vec4 pixel;
uniform sampler2D texture0;
uniform vec2 texel;
uniform vec3 look;                          // vignette, strength of colours, line
#ifdef BLOOM
uniform float bloom;
#endif

const vec3 CORAL = vec3(.86, .21, .17);

// How many of four are opponents: .86 * (1 - .86) is an eighth, less is left of small ones, and nothing of 0 and 1.
float opponents(vec4 marks) { return dot(marks * (1. - marks), vec4(8.3)); }

void main() {
    vec2 at = fragTexCoord;
#if defined(SMOOTH) || defined(LINES)
    ivec2 i = ivec2(at / texel);
    vec2 a = texelFetch(texture0, i + ivec2(-1, -1), 0).ga, b = texelFetch(texture0, i + ivec2(1, -1), 0).ga;
    vec2 c = texelFetch(texture0, i + ivec2(-1, 1), 0).ga, d = texelFetch(texture0, i + ivec2(1, 1), 0).ga;
#endif
    vec4 sum = texture(texture0, at);
#ifdef SMOOTH
    vec2 along = vec2(c.x + d.x - a.x - b.x, a.x + c.x - b.x - d.x);
    float least = min(abs(along.x), abs(along.y)) + max((a.x + b.x + c.x + d.x) * .03, .008);
    along = clamp(along / least, -6., 6.) * texel;
    sum = (texture(texture0, at - along * .17) + texture(texture0, at + along * .17)) * .5;
#endif
#ifndef LINES
    const float line = 0., coral = 0.;
#else
#ifdef BLOOM
    // This picture is larger than the window: look around in a ring, so that lines are as wide at any size and have soft borders.
    vec2 reach = vec2(abs(dFdx(at.x)), abs(dFdy(at.y))) * 1.5 / texel, inPicture = at / texel;
    vec4 straight, aslant;
    for (int k = 0; k < 4; k++) {
        vec2 side = (k & 1) == 0 ? vec2(1 - (k & 2), 0) : vec2(0, 1 - (k & 2));
        straight[k] = texelFetch(texture0, ivec2(inPicture + side * reach), 0).a;
        aslant[k] = texelFetch(texture0, ivec2(inPicture + (side + vec2(-side.y, side.x)) * reach * .707), 0).a;
    }
    float near = dot(step(.5, straight) + step(.5, aslant), vec4(.4));
    float part = (opponents(straight) + opponents(aslant)) * .125;
    float line = min(near, 1.) * clamp(1. - sum.a * 1.3, 0., 1.) * look.z;
#else
    vec4 marks = vec4(a.y, b.y, c.y, d.y);
    float part = opponents(marks) * .25;
    // With one neighbour it is fainter, which rounds off the steps.
    float line = min(dot(step(.5, marks), vec4(.7)), 1.) * clamp(1.6 - sum.a * 2.4, 0., 1.) * look.z;
#endif
    // Fainter on a body, and most of all on its own, or spikes and thin legs would have no colour but this.
    float own = step(.7, sum.a) * step(sum.a, .98);
    float coral = clamp(part * (1. - part) * 5., 0., 1.) * (1. - sum.a * .7 - own * .25) * look.z * 1.5;
#endif
    vec3 color = sum.rgb;
#ifdef BLOOM
    vec3 bright = vec3(0);
    for (int k = 0; k < 4; k++) {
        vec2 side = vec2(k & 1, k >> 1) * 2. - 1.;
        bright += max(textureLod(texture0, at + side * 5. * texel, 3.5).rgb - .80, 0.);
        bright += max(textureLod(texture0, at + side * 14. * texel, 5.).rgb - .80, 0.);
    }
    color += (1. - color) * bright * .5 * bloom;
#endif
    vec2 middle = at - .5;
    color *= 1. - look.x * dot(middle, middle);
    color = mix(vec3(color.g), color, look.y);
    pixel = vec4(mix(color * mix(vec3(1), vec3(.30, .22, .28), line), CORAL, coral), 1);
}
