// The light of a place, for everything that stands in it.
#include view.glsl

vec3 lampLight(vec3 place, vec3 normal) {
    vec3 sum = vec3(0);
    for (int i = 0; i < int(lamps); i++) {
        vec3 way = lampPlace(i).xyz - place;
        float far = length(way), near = max(0., 1. - far / lampPlace(i).w);
        sum += lampColor(i).rgb * near * near * (dot(normal, way / far) * .55 + .45);
    }
    return sum;
}

// How much is lost to the haze.
float lostAt(float far) {
#ifdef NO_HAZE
    return 0.;
#else
    return clamp((far - haze.x) * haze.y, 0., .85);
#endif
}

// What falls on a place: `onColor` is multiplied with its colour (w: how sunny it is), `over` is seen whatever the colour.
void lightAt(vec3 place, vec3 normal, float openness, float thinness, float sun, float rim, out vec4 onColor, out vec3 over) {
    vec3 toEye = eye - place;
    float far = length(toEye), facing = dot(normal, sunDirection);
    toEye /= far;
    float wrap = clamp((facing + .32) / 1.32, 0., 1.);
    float lit = mix(wrap, smoothstep(.15, .75, wrap), .5) * mix(.18, 1., sun) * mix(.75, 1., openness);
    vec3 ambient = mix(groundColor, skyColor, normal.y * .5 + .5) * mix(.38, 1., openness);
    onColor = vec4(ambient + sunColor * (lit + max(.4 - facing * .6, 0.) * thinness * .4 * mix(.4, 1., sun)), lit);
#ifndef NO_LAMPS
    if (lamps > 0.) onColor.rgb += lampLight(place, normal) * mix(.5, 1., openness);
#endif
    float edge = 1. - clamp(dot(normal, toEye), 0., 1.);
    edge *= edge;
    over = (skyColor * .5 + .1) * edge * edge * openness * (.6 + .3 * normal.y) * mix(.45, 1., rim)
        + (skyColor * .9 + .25) * edge * smoothstep(.1, .9, dot(normal, behind)) * openness * rim;
    float lost = lostAt(far);
    onColor.rgb *= 1. - lost;
    over = mix(over, hazeColor, lost);
}

// A soft limit for bright places, and the way back to screen colours.
vec3 toScreen(vec3 light) {
    vec3 beyond = max(light - .72, 0.);
    return sqrt(min(light, .72) + beyond / (1. + beyond * 3.57));
}
