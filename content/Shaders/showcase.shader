#draw opaque
#vertex
#include "vertex.glsl"
#fragment
#include "fragment.glsl"
#include "kinds.glsl"
// For what is shown under a light of its own: neither the hour nor the weather reaches it.
void main() {
    Surface s = ByKind(int(odds.x + 0.5), vertexColor.rgb, normalize(worldNormal));
    vec3 halfway = normalize(sunWay.xyz + normalize(eye.xyz - worldPosition));
    vec3 light = mix(vec3(0.36, 0.3, 0.28), vec3(0.5, 0.54, 0.66), s.normal.y * 0.5 + 0.5);
    light += sunColor.rgb * (max(dot(s.normal, sunWay.xyz), 0.0) * sunScale);
    float shine = s.gloss * pow(max(dot(s.normal, halfway), 0.0), 24.0);
    result = vec4(Show(ToLinear(s.color) * light + shine), 1);
}
