#draw opaque
#color _Color 1 1 1 1
#float _Intensity 0
#float _Alpha 1
#vertex
#include "vertex.glsl"
#fragment
#include "light.glsl"
#include "kinds.glsl"
void main() {
    Fade(_Alpha);
    vec3 color = vertexColor.rgb * _Color.rgb;
    float tailLight = int(odds.x + 0.5) == BrakeLamp ? Night() * 0.7 : 0.0;
    Surface s = Surface(color, normalize(worldNormal), 0.6, ToLinear(color) * (_Intensity * 2.5 + tailLight));
    result = vec4(Hazed(Show(Lit(s))), 1);
}
