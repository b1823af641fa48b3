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
flat out vec4 inside[4]; // from the picture into the box, row by row
void main() {
    int texel = firstTexel + gl_InstanceID * INSTANCE_VECTORS;
    LOAD_PROPERTIES(texel)
    strength = texelFetch(instances, texel + 3).x;
    vec4 last = vec4(toWorld[0].w, toWorld[1].w, toWorld[2].w, toWorld[3].w);
    inside = vec4[4](_Inverse0 * toWorld, _Inverse1 * toWorld, _Inverse2 * toWorld, last);
    vec4 p = vec4(position, 1);
    vec3 place = vec3(dot(texelFetch(instances, texel), p), dot(texelFetch(instances, texel + 1), p), dot(texelFetch(instances, texel + 2), p));
    gl_Position = InPicture(place);
}
#fragment
#include "frame.glsl"
uniform sampler2D depths;
flat in float strength;
flat in vec4 inside[4];
out vec4 result;
void main() {
    vec2 at = gl_FragCoord.xy * picture.zw;
    vec4 ground = vec4(at * 2.0 - 1.0, texture(depths, at).r * 2.0 - 1.0, 1);
    vec3 place = vec3(dot(inside[0], ground), dot(inside[1], ground), dot(inside[2], ground)) / dot(inside[3], ground);
    if (any(greaterThan(abs(place), vec3(0.5)))) discard;
    float round = smoothstep(1.0, 0.25, length(place.xy) * 2.0);
    result = vec4(0, 0, 0, strength * round * smoothstep(0.5, 0.1, place.z));
}
