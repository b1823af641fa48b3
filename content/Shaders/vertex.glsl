// The vertex program of all surfaces in the world: instances, skinned ones, and particles.
#include "skylight.glsl"
uniform samplerBuffer instances;
uniform samplerBuffer bones;
uniform int firstTexel;

layout(location = 0) in vec3 position;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 coordinates;
layout(location = 4) in vec4 boneNumbers;
layout(location = 5) in vec4 boneWeights;

out vec3 worldPosition;
out vec3 worldNormal;
out vec4 vertexColor;
out vec2 uv;
out vec4 haze;
flat out vec4 odds; // x: kind of surface, y: receives shadows, z: a number that differs between instances

mat4x3 Pose(vec4 x, vec4 y, vec4 z) {
    return transpose(mat3x4(x, y, z));
}
mat4x3 PoseAt(samplerBuffer data, int texel) {
    return Pose(texelFetch(data, texel), texelFetch(data, texel + 1), texelFetch(data, texel + 2));
}

#ifdef PARTICLES
void main() {
    int particle = firstTexel + INSTANCE_VECTORS + gl_InstanceID * 3;
    vec4 place = texelFetch(instances, particle);
    vec4 flight = texelFetch(instances, particle + 1);
    vec4 look = texelFetch(instances, particle + 2);
    LOAD_PROPERTIES(firstTexel)
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) - 0.5;

    vec3 back = ahead.w > 0.5 ? -ahead.xyz : normalize(eye.xyz - place.xyz);
    vec3 right = normalize(cross(back, abs(back.y) > 0.99 ? vec3(0, 0, 1) : vec3(0, 1, 0)));
    vec3 up = cross(right, back);
    float s = sin(flight.w), c = cos(flight.w);
    vec2 turned = vec2(c * corner.x - s * corner.y, s * corner.x + c * corner.y);
    worldPosition = place.xyz + (right * turned.x + up * turned.y) * place.w;
    if (dot(flight.xyz, flight.xyz) > 0.0) {
        // As long as it flew in the given time, and as wide as it is.
        vec3 side = normalize(cross(flight.xyz, back) + vec3(1e-6));
        worldPosition = place.xyz + flight.xyz * corner.y + side * corner.x * place.w;
    }
    worldNormal = back;
    vec2 sheet = texelFetch(instances, firstTexel).xy;
    float frame = floor(look.w);
    vec2 cell = vec2(mod(frame, sheet.x), sheet.y - 1.0 - floor(frame / sheet.x));
    uv = (corner + 0.5 + cell) / sheet;
    // What flies into the camera fades.
    vertexColor = vec4(look.rgb, (look.w - frame) * smoothstep(0.3, 1.5, distance(place.xyz, eye.xyz)));
    odds = vec4(0, 1, 0, 0);
    haze = vec4(HazeColor(worldPosition), Fog(worldPosition));
    gl_Position = InPicture(worldPosition);
}
#else
void main() {
    int texel = firstTexel + gl_InstanceID * INSTANCE_VECTORS;
    vec4 more = texelFetch(instances, texel + 3);
    LOAD_PROPERTIES(texel)
#ifdef SKINNED
    int bone = int(more.x + 0.5);
    mat4x3 pose = PoseAt(bones, bone + 3 * int(boneNumbers.x)) * boneWeights.x +
                  PoseAt(bones, bone + 3 * int(boneNumbers.y)) * boneWeights.y +
                  PoseAt(bones, bone + 3 * int(boneNumbers.z)) * boneWeights.z +
                  PoseAt(bones, bone + 3 * int(boneNumbers.w)) * boneWeights.w;
#else
    mat4x3 pose = PoseAt(instances, texel);
#endif
    worldPosition = pose * vec4(position, 1);
    // Normals stay upright on stretched and on mirrored instances.
    vec3 a = pose[0], b = pose[1], c = pose[2];
    vec3 turned = cross(b, c) * normal.x + cross(c, a) * normal.y + cross(a, b) * normal.z;
    worldNormal = turned * (dot(cross(a, b), c) < 0.0 ? -1.0 : 1.0);
    vertexColor = color;
    uv = coordinates;
    odds = vec4(floor((1.0 - color.a) * 15.9375 + 0.5), more.y, fract(dot(pose[3], vec3(0.137, 0.071, 0.219))), 0);
    haze = vec4(HazeColor(worldPosition), Fog(worldPosition));
    gl_Position = InPicture(worldPosition);
}
#endif
