#draw opaque
#color _Color 1 1 1 1
#texture _MainTex white
#color _EmissionColor 0 0 0 1
#float _Bump 0
#float _Mode 0
#float _Gloss 0
#float _Blend 0
#float _Snow 1
#float _Alpha 1
#keyword SNOW_FEATURE
#keyword BUMP_OFF
#keyword GLOSS_OFF
#vertex
#include "vertex.glsl"
#fragment
#include "light.glsl"
#include "kinds.glsl"
// 0 to 1 over the ground, in uneven patches a few metres across.
float Patches() {
    vec2 p = worldPosition.xz * vec2(0.9, 0.45);
    p += 1.3 * sin(p.yx * 0.73 + 1.7) + 0.35 * sin(p.yx * 2.31);
    return 0.5 + 0.25 * (sin(p.x) + sin(p.y));
}

void main() {
    Fade(_Alpha);
    vec3 normal = normalize(worldNormal);
    // _Blend takes the town towards one quiet colour; _Bump gives large faces a fine grain.
    int kind = int(odds.x + 0.5);
    vec3 color = vertexColor.rgb * MainPicture();
    if (kind == Paint) color *= _Color.rgb;
    color = mix(color, vec3(dot(color, vec3(0.3, 0.59, 0.11))), _Blend);
#ifndef BUMP_OFF
    if (_Bump > 0.0) {
        vec3 grain = fract(sin(floor(worldPosition * 24.0) * vec3(12.99, 78.23, 37.72)) * 43758.5);
        normal = normalize(normal + (grain - 0.5) * (_Bump * 0.12));
    }
#endif
    Surface s = ByKind(kind, color, normal);
#ifndef GLOSS_OFF
    // Wet ground is darker and mirrors; walls stay dull, and grass nearly so.
    float grass = smoothstep(0.04, 0.12, color.g - color.r);
    float wet = _Gloss * smoothstep(0.6, 0.95, normal.y) * (1.0 - 0.8 * grass);
    if (wet > 0.0) {
        float puddle = smoothstep(0.55, 0.8, Patches());
        s.gloss = max(s.gloss, wet * (0.65 + 0.7 * puddle));
        s.color *= 1.0 - wet * (0.35 + 0.08 * puddle);
    }
#endif
    s.glow += ToLinear(_EmissionColor.rgb);
#ifdef SNOW_FEATURE
    float snow = smoothstep(_Snow, min(_Snow + 0.15, 1.0), normal.y);
    if (_Snow >= 1.0) snow = 0.0;
    // On dark level ground, which is the road, it is driven thin.
    float road = smoothstep(0.45, 0.35, max(color.r, max(color.g, color.b))) * step(0.98, normal.y);
    snow *= 1.0 - road * (0.72 - 0.3 * Patches());
    s.color = mix(s.color, vec3(0.90, 0.93, 0.97), snow);
    s.gloss *= 1.0 - snow;
#endif
    result = vec4(Hazed(Show(Lit(s))), 1);
}
