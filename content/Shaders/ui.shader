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
    result.a *= _Alpha;
}
