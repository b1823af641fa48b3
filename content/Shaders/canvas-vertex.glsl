// The vertex program of the user interface.
#include "frame.glsl"
uniform samplerBuffer instances;
uniform int firstTexel;
layout(location = 0) in vec3 position;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 coordinates;
out vec3 canvasPosition;
out vec3 worldPosition;
out vec4 tint;
out vec2 uv;
flat out vec3 front;
void main() {
    LOAD_PROPERTIES(firstTexel)
    vec4 x = texelFetch(instances, firstTexel), y = texelFetch(instances, firstTexel + 1), z = texelFetch(instances, firstTexel + 2);
    vec4 p = vec4(position, 1);
    canvasPosition = position;
    worldPosition = vec3(dot(x, p), dot(y, p), dot(z, p));
    front = -normalize(vec3(x.z, y.z, z.z));
    tint = color;
    uv = coordinates;
    gl_Position = InPicture(worldPosition);
}
