#draw transparent
#color _Color 0.12 0.16 0.18 0.45
#texture _MainTex white
#float _Alpha 1
#vertex
#include "vertex.glsl"
#fragment
#include "light.glsl"
void main() {
    vec4 color = _Color * texture(_MainTex, uv * _MainTex_ST.xy + _MainTex_ST.zw);
    Surface s = Surface(color.rgb * vertexColor.rgb, normalize(worldNormal), 1.0, vec3(0));
    vec3 toEye = normalize(eye.xyz - worldPosition);
    float flat_ = pow(1.0 - abs(dot(s.normal, toEye)), 4.0);
    result = vec4(Hazed(Show(Lit(s))), mix(color.a, max(color.a, 0.62), flat_) * _Alpha);
}
