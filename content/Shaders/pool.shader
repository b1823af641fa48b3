#draw transparent add
#color _TintColor 1 1 1 1
#vertex
#define main PlaceSurface
#include "vertex.glsl"
#undef main
#include "surface.glsl"
out float strength;
void main() {
    PlaceSurface();
    strength = 0.34 * LampsOn() * (1.0 - haze.a);
    if (above.w > 0.7) gl_Position = vec4(0, 0, 2, 1); // by day no pixel is spent on it
}
#fragment
in vec2 uv;
in float strength;
out vec4 result;
// A lamp's light on the ground.
void main() {
    float rest = max(1.0 - 4.0 * dot(uv - 0.5, uv - 0.5), 0.0);
    result = vec4(vec3(1.0, 0.76, 0.45) * _TintColor.rgb, rest * rest * strength);
}
