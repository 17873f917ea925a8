// What all models of a picture have in common. One array, since each value of its own would be a call for each shader.
uniform vec4 view[24];
#define eye view[8].xyz
#define time view[8].w
#define sunDirection view[9].xyz
#define sunColor view[10].rgb
#define skyColor view[11].rgb
#define groundColor view[12].rgb
#define hazeColor view[13].rgb
#define behind view[14].xyz                 // a cool light from behind what is seen
#define haze view[15].xy                    // where it begins, how fast it grows
#define lamps view[15].z
#define lampPlace(i) view[16 + i]           // and reach
#define lampColor(i) view[20 + i]

vec4 onPicture(vec4 p) { return vec4(dot(view[0], p), dot(view[1], p), dot(view[2], p), dot(view[3], p)); }
vec3 inStillShadows(vec4 p) { return vec3(dot(view[4], p), dot(view[5], p), dot(view[6], p)) * .5 + .5; }
