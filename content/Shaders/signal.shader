#draw opaque
#color _Color 0 0 0 1
#float _Alpha 1
#vertex
#include "vertex.glsl"
#fragment
#include "light.glsl"
#include "kinds.glsl"
void main() {
    Fade(_Alpha);
    int kind = int(odds.x + 0.5);
    Surface s = ByKind(kind, vertexColor.rgb, normalize(worldNormal));
    // The colour says which lamps are on: red, green, and blue for the amber one.
    float on = kind == SignalRed ? _Color.r : kind == SignalGreen ? _Color.g : kind == SignalAmber ? _Color.b : 0.0;
    if (kind >= SignalRed) {
        s.color *= 0.25;
        s.glow = ToLinear(vertexColor.rgb) * (on * 4.0);
    }
    result = vec4(Hazed(Show(Lit(s))), 1);
}
