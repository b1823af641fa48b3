#draw opaque cutout bothsides
#color _Color 1 1 1 1
#texture _MainTex white
#float _Alpha 1
#vertex
#include "vertex.glsl"
#fragment
#include "light.glsl"
void main() {
    vec4 color = _Color * texture(_MainTex, uv * _MainTex_ST.xy + _MainTex_ST.zw);
    if (color.a < 0.5) discard;
#ifndef SHADOW_MAP
    Fade(_Alpha);
    vec3 normal = normalize(worldNormal) * (gl_FrontFacing ? 1.0 : -1.0);
    Surface s = Surface(color.rgb * vertexColor.rgb, normal, 0.0, vec3(0));
    result = vec4(Hazed(Show(Lit(s))), 1);
#endif
}
