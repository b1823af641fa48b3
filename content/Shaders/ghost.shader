#draw transparent depthfirst
#color _TintColor 0.2 0.2 0.2 0.2
#texture _MainTex white
#float _Alpha 1
#vertex
#include "vertex.glsl"
#fragment
#include "fragment.glsl"
void main() {
    vec4 color = _TintColor * texture(_MainTex, uv * _MainTex_ST.xy + _MainTex_ST.zw);
    vec3 toEye = eye.xyz - worldPosition;
    float clearing = mix(0.3, 1.0, smoothstep(2.5, 5.0, length(toEye))); // one that follows hides no road
    toEye = normalize(toEye);
    float rim = pow(1.0 - abs(dot(normalize(worldNormal), toEye)), 2.0);
    result = vec4(color.rgb * 1.6 + rim * 0.35, clamp((color.a + rim * 0.3) * _Alpha * clearing, 0.0, 1.0));
}
