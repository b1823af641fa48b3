#draw opaque
#color _Color 1 1 1 1
#texture _MainTex white
#color _EmissionColor 0 0 0 1
#float _Bump 0
#float _Gloss 0
#float _Blend 0
#float _Snow 1
#float _Alpha 1
#keyword SNOW_FEATURE
#vertex
#include "vertex.glsl"
#fragment
#include "light.glsl"
#include "kinds.glsl"
void main() {
    Fade(_Alpha);
    vec4 picture = texture(_MainTex, uv * _MainTex_ST.xy + _MainTex_ST.zw);
    vec3 normal = normalize(worldNormal);
    // _Blend takes the town towards one quiet colour; _Bump gives large faces a fine grain.
    int kind = int(odds.x + 0.5);
    vec3 color = vertexColor.rgb * picture.rgb;
    if (kind == Paint) color *= _Color.rgb;
    color = mix(color, vec3(dot(color, vec3(0.3, 0.59, 0.11))), _Blend);
    if (_Bump > 0.0) {
        vec3 grain = fract(sin(floor(worldPosition * 24.0) * vec3(12.99, 78.23, 37.72)) * 43758.5);
        normal = normalize(normal + (grain - 0.5) * (_Bump * 0.12));
    }
    Surface s = ByKind(kind, color, normal);
    // Wet ground is darker and mirrors; walls stay dull.
    float wet = _Gloss * smoothstep(0.6, 0.95, normal.y);
    s.gloss = max(s.gloss, wet * 0.6);
    s.color *= 1.0 - 0.4 * wet;
    s.glow += ToLinear(_EmissionColor.rgb);
#ifdef SNOW_FEATURE
    float snow = smoothstep(_Snow, min(_Snow + 0.15, 1.0), normal.y);
    if (_Snow >= 1.0) snow = 0.0;
    s.color = mix(s.color, vec3(0.90, 0.93, 0.97), snow);
    s.gloss *= 1.0 - snow;
#endif
    result = vec4(Hazed(Show(Lit(s))), 1);
}
