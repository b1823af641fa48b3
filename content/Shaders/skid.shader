#draw transparent nearer bothsides
#texture _MainTex white
#color _Color 1 1 1 1
#float _Alpha 1
#vertex
#include "vertex.glsl"
#fragment
#include "fragment.glsl"
void main() {
    vec4 color = vertexColor * _Color * texture(_MainTex, uv);
    result = vec4(Hazed(color.rgb * mix(0.3, 1.0, above.w)), color.a * _Alpha);
}
