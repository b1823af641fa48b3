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
    vec3 light = above.rgb * 0.4 + sunColor.rgb * (0.5 * max(dot(front, sunWay.xyz), 0.0));
    for (int i = 0; i < int(counts.x + 0.5); i++) {
        vec3 way = lamps[i].place.xyz - worldPosition;
        float reach = clamp(1.0 - length(way) / lamps[i].place.w, 0.0, 1.0);
        light += lamps[i].color.rgb * (reach * abs(dot(front, normalize(way))));
    }
    result.rgb *= min(light, vec3(1.2));
    result.a *= _Alpha;
}
