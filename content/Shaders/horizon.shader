#draw opaque
#vertex
#include "haze.glsl"
uniform samplerBuffer instances;
uniform int firstTexel;
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 color;
out vec3 shown; // display values
void main() {
    int texel = firstTexel + gl_InstanceID * INSTANCE_VECTORS;
    vec4 p = vec4(position, 1);
    vec3 place = vec3(dot(texelFetch(instances, texel), p), dot(texelFetch(instances, texel + 1), p), dot(texelFetch(instances, texel + 2), p));
    float far = length(place.xz - eye.xz);
    float sun = max(dot(normal.xyz, sunWay.xyz), 0.0);
    float share = max(HorizonFog(far), Fog(place));
    shown = mix(color.rgb * ((0.72 + 0.28 * sun) * mix(1.0, 0.12, Night())), HazeColor(place), share);
    // What is nearer is drawn itself, so its plain shape sinks into the ground.
    place.y -= 70.0 * (1.0 - smoothstep(0.75, 0.9, far / fogRange.w));
    gl_Position = InPicture(place);
}
#fragment
in vec3 shown;
out vec4 result;
void main() {
    result = vec4(shown, 1);
}
