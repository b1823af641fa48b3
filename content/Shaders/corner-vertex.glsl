#ifdef CORNER_LIGHT
#define main PlaceSurface
#include "vertex.glsl"
#undef main
#include "surface.glsl"
#include "kinds.glsl"
out vec3 shown; // display values

vec3 Lit(Surface s) {
    vec3 toEye = ToEye(worldPosition);
    float mirror = s.gloss * mix(LeastMirrored(s.gloss), 1.0, Grazing(s.normal, toEye));
    return mix(ToLinear(s.color) * Daylight(s.normal, 1.0), Mirrored(reflect(-toEye, s.normal)), mirror) + s.glow;
}
vec3 Hazed(vec3 display) {
    return mix(display, haze.rgb, haze.a);
}
#else
#include "vertex.glsl"
#endif
