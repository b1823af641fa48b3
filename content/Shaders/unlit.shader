#draw opaque
#color _Color 1 1 1 1
#texture _MainTex white
#float _Alpha 1
#vertex
#include "vertex.glsl"
#fragment
#include "fragment.glsl"
void main() {
    Fade(_Alpha);
    vec4 color = _Color * texture(_MainTex, uv * _MainTex_ST.xy + _MainTex_ST.zw);
    result = vec4(Hazed(color.rgb * vertexColor.rgb), 1);
}
