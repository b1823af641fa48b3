#draw transparent
#color _Color 1 1 1 1
#texture _MainTex white
#float _Alpha 1
#vertex
#include "vertex.glsl"
#fragment
#include "light.glsl"
void main() {
    vec4 color = _Color * texture(_MainTex, uv * _MainTex_ST.xy + _MainTex_ST.zw);
    color.rgb *= vertexColor.rgb;
    float alpha = color.a * _Alpha;
#ifdef PARTICLES
    alpha *= vertexColor.a * Softness();
#endif
    Surface s = Surface(color.rgb, normalize(worldNormal), 0.0, vec3(0));
    result = vec4(Hazed(Show(Lit(s))), alpha);
}
