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
    // A slanted band that crosses the canvas every two seconds.
    float band = fract((canvasPosition.x + canvasPosition.y * 0.4) / 900.0 - eye.w * 0.5);
    result.rgb += result.rgb * smoothstep(0.06, 0.0, abs(band - 0.5)) * 0.8;
    result.a *= _Alpha;
}
