#draw transparent nodepthtest
#vector _Inverse0 0 0 0 0
#vector _Inverse1 0 0 0 0
#vector _Inverse2 0 0 0 0
#vector _Spare 0 0 0 0
#vertex
#include "frame.glsl"
uniform samplerBuffer instances;
uniform int firstTexel;
layout(location = 0) in vec3 position;
flat out float strength;
void main() {
    int texel = firstTexel + gl_InstanceID * INSTANCE_VECTORS;
    LOAD_PROPERTIES(texel)
    strength = texelFetch(instances, texel + 3).x;
    vec4 p = vec4(position, 1);
    vec3 place = vec3(dot(texelFetch(instances, texel), p), dot(texelFetch(instances, texel + 1), p), dot(texelFetch(instances, texel + 2), p));
    gl_Position = viewProjection * vec4(place, 1);
}
#fragment
#include "frame.glsl"
uniform sampler2D depths;
flat in float strength;
out vec4 result;
void main() {
    vec2 at = gl_FragCoord.xy * picture.zw;
    vec4 ground = toWorld * vec4(at * 2.0 - 1.0, texture(depths, at).r * 2.0 - 1.0, 1);
    vec4 place = vec4(ground.xyz / ground.w, 1);
    vec3 inside = vec3(dot(_Inverse0, place), dot(_Inverse1, place), dot(_Inverse2, place));
    if (any(greaterThan(abs(inside), vec3(0.5)))) discard;
    float round = smoothstep(1.0, 0.25, length(inside.xy) * 2.0);
    result = vec4(0, 0, 0, strength * round * smoothstep(0.5, 0.1, inside.z));
}
