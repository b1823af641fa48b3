#draw transparent bothsides
#color _TintColor 1 1 1 1
#float _Alpha 1
#vertex
#include "vertex.glsl"
#fragment
#include "fragment.glsl"
// A falling drop: a soft streak, brighter at its foot. It has no picture, since reading one is most of the work where a
// processor draws.
void main() {
    float shape = smoothstep(0.1, 1.0, 1.0 - abs(2.0 * uv.x - 1.0)) * mix(0.4, 0.24, uv.y);
    result = vec4(Hazed(_TintColor.rgb * mix(0.25, 1.0, above.w)), shape * _TintColor.a * vertexColor.a * _Alpha * Softness());
}
