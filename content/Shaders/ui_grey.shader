#draw transparent bothsides
#color _Color 1 1 1 1
#texture _MainTex white
#float _DepthCompare 0
#float _Alpha 1
#vertex
#include "canvas-vertex.glsl"
#fragment
#include "canvas-fragment.glsl"
void main() {
    result = CanvasColor(texture(_MainTex, uv), _Color);
    result.rgb = vec3(dot(result.rgb, vec3(0.299, 0.587, 0.114)));
    result.a *= _Alpha;
}
