#draw transparent bothsides
#color _TintColor 1 1 1 1
#texture _MainTex white
#float _Alpha 1
#vertex
#include "vertex.glsl"
#fragment
#include "fragment.glsl"
void main() {
    vec4 color = _TintColor * texture(_MainTex, uv * _MainTex_ST.xy + _MainTex_ST.zw);
    color.rgb *= vertexColor.rgb;
#ifdef PARTICLES
    color.a *= vertexColor.a * Softness();
    // Smoke and dust take the light of the hour.
    color.rgb *= mix(0.25, 1.0, above.w);
#else
    // A wall of light around the camera must not tint the whole picture.
    float clearing = smoothstep(1.5, 6.0, distance(worldPosition, eye.xyz));
    color.a *= mix(clearing, 1.0, abs(normalize(worldNormal).y));
#endif
    result = vec4(Hazed(color.rgb), color.a * _Alpha);
}
