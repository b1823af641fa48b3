#draw opaque
#color _Color 1 1 1 1
#color _RimColor 0.75 0.76 0.78 1
#color _BrakeColor 0.35 0.35 0.37 1
#texture _MainTex white
#float _Intensity 0
#float _Alpha 1
#vertex
#include "vertex.glsl"
#fragment
#include "light.glsl"
#include "kinds.glsl"
void main() {
    Fade(_Alpha);
    int kind = int(odds.x + 0.5);
    vec3 color = vertexColor.rgb * MainPicture();
    if (kind == Paint) color *= _Color.rgb;
    if (kind == Rim) color *= _RimColor.rgb;
    if (kind == Brake) color *= _BrakeColor.rgb;
    Surface s = ByKind(kind, color, normalize(worldNormal));
    if (kind == Paint) s.gloss = 0.45;
    if (kind == BrakeLamp) {
        s.gloss = 0.5;
        s.glow = ToLinear(color) * (_Intensity * 5.0 + Night() * 0.5) + vec3(0.25, 0, 0) * _Intensity;
    }
    result = vec4(Hazed(Show(Lit(s))), 1);
}
