// What is drawn now. One array, since each value of its own would be a call for each model.
// Then follow three rows for the place of the model, and for each bone; without bones, for the places of its copies.
const int PLACES = 17, FIRST_BONE = 20;
uniform vec4 thing[FIRST_BONE + 192];
#define reach thing[0].x                    // half the size of the box of its mesh
#define mark thing[0].y                     // tells the last pass what to draw a line around, or how solid a thing is
#define fade thing[0].z                     // how much is gone
#define velvet thing[0].w                   // how much of the soft rim it has
#define tint thing[1]                       // laid over everything, in colours of the screen
#define multiply thing[2].rgb               // what the material asks for
#define outline thing[2].w
#define colors(i) thing[3 + i]              // w: softness of its border
#define surfaces(i) thing[10 + i].xy        // gloss, glow

vec3 through(int row, vec4 p) { return vec3(dot(thing[row], p), dot(thing[row + 1], p), dot(thing[row + 2], p)); }
vec3 turned(int row, vec3 n) { return vec3(dot(thing[row].xyz, n), dot(thing[row + 1].xyz, n), dot(thing[row + 2].xyz, n)); }
