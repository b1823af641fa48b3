#draw transparent add nodepthtest bothsides
#texture _MainTex white
#vertex
#include "frame.glsl"
uniform samplerBuffer instances;
uniform sampler2D depths;
uniform int firstTexel;
out vec2 uv;
out vec3 glare;
void main() {
    int texel = firstTexel + gl_InstanceID * 3;
    vec4 place = texelFetch(instances, texel);
    vec4 color = texelFetch(instances, texel + 1);
    vec4 way = texelFetch(instances, texel + 2);
    vec4 centre = InPicture(place.xyz);
    // The share of nine looks around the lamp that nothing hides.
    float seen = 0.0;
    vec3 toEye = eye.xyz - place.xyz;
    float distance = length(toEye);
    vec4 nearer = InPicture(place.xyz + toEye * min(0.15 / distance, 0.5));
    for (int i = 0; i < 9; i++) {
        vec2 at = centre.xy / centre.w * 0.5 + 0.5 + vec2(i % 3 - 1, i / 3 - 1) * picture.zw * (2.0 + picture.y * 0.1 / distance);
        seen += textureLod(depths, at, 0.0).r >= nearer.z / nearer.w * 0.5 + 0.5 ? 1.0 / 9.0 : 0.0;
    }
    // Lamps shine ahead; from behind there is no glare.
    seen *= smoothstep(way.w, mix(way.w, 1.0, 0.55), dot(way.xyz, toEye / distance));
    if (centre.w <= 0.0) seen = 0.0;
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) - 0.5;
    float size = place.w * (0.5 + 0.5 * color.a) * (1.0 + distance * 0.02);
    vec3 back = toEye / distance;
    vec3 right = normalize(cross(back, vec3(0, 1, 0)) + vec3(1e-6));
    vec3 up = cross(right, back);
    gl_Position = seen > 0.0 ? InPicture(place.xyz + (right * corner.x + up * corner.y) * size) : vec4(2, 2, 2, 1);
    uv = corner + 0.5;
    glare = color.rgb * (color.a * seen);
}
#fragment
in vec2 uv;
in vec3 glare;
out vec4 result;
void main() {
    vec4 color = texture(_MainTex, uv);
    result = vec4(color.rgb * glare, color.a);
}
