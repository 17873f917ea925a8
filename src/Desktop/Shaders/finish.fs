#version 330
// The last pass over the scene: soft edges, dark lines around creatures, tone. Six reads; texelFetch is the cheap kind.
// Edges: find the direction across which the green changes, average along the other one.
// Lines: creatures leave 1 in alpha, effects .5, the rest 0; an empty pixel that touches a creature belongs to its line.
in vec2 fragTexCoord;
out vec4 pixel;
uniform sampler2D texture0;
uniform vec2 texel;
uniform vec3 look;                          // vignette, strength of colours, line
#ifdef BLOOM
uniform float bloom;
#endif

void main() {
    vec2 at = fragTexCoord;
    ivec2 i = ivec2(at / texel);
    vec2 a = texelFetch(texture0, i + ivec2(-1, -1), 0).ga, b = texelFetch(texture0, i + ivec2(1, -1), 0).ga;
    vec2 c = texelFetch(texture0, i + ivec2(-1, 1), 0).ga, d = texelFetch(texture0, i + ivec2(1, 1), 0).ga;
    vec4 sum = texture(texture0, at);
#ifdef SMOOTH
    vec2 along = vec2(c.x + d.x - a.x - b.x, a.x + c.x - b.x - d.x);
    float least = min(abs(along.x), abs(along.y)) + max((a.x + b.x + c.x + d.x) * .03, .008);
    along = clamp(along / least, -6., 6.) * texel;
    sum = (texture(texture0, at - along * .17) + texture(texture0, at + along * .17)) * .5;
#endif
    float near = max(max(a.y, b.y), max(c.y, d.y));
#ifdef BLOOM
    vec2 reach = vec2(1, -1) * (1.5 * dFdx(at.x) / texel.x - .5);       // this picture is larger than the window: past the half-covered points
    near = max(max(texelFetch(texture0, ivec2(at / texel + reach.xx), 0).a, texelFetch(texture0, ivec2(at / texel + reach.xy), 0).a),
               max(texelFetch(texture0, ivec2(at / texel + reach.yx), 0).a, texelFetch(texture0, ivec2(at / texel + reach.yy), 0).a));
#endif
    float line = clamp(near * 4. - 3., 0., 1.) * clamp(1. - sum.a * 2.5, 0., 1.) * look.z;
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
    pixel = vec4(color * mix(vec3(1), vec3(.30, .22, .28), line), 1);
}
