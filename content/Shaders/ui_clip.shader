#draw transparent bothsides
#color _Color 1 1 1 1
#texture _MainTex white
#vector _ClipRect 0 0 1000000 1000000
#float _DepthCompare 0
#float _Alpha 1
#vertex
#include "canvas-vertex.glsl"
#fragment
#include "canvas-fragment.glsl"
void main() {
    result = CanvasColor(texture(_MainTex, uv), _Color);
    // Centre and size in the world.
    if (any(greaterThan(abs(worldPosition.xy - _ClipRect.xy) * 2.0, _ClipRect.zw))) result.a = 0.0;
    result.a *= _Alpha;
}
