#draw opaque
#color _Color 1 1 1 1
#float _Intensity 0
#float _Alpha 1
#vertex
#include "vertex.glsl"
#fragment
#include "light.glsl"
void main() {
    Fade(_Alpha);
    vec3 color = vertexColor.rgb * _Color.rgb;
    Surface s = Surface(color, normalize(worldNormal), 0.6, ToLinear(color) * (_Intensity * 2.5));
    result = vec4(Hazed(Show(Lit(s))), 1);
}
