#draw opaque
#vertex
#define main PlaceSurface
#include "vertex.glsl"
#undef main
out vec3 shown; // display values
void main() {
    PlaceSurface();
    float distance = length(worldPosition.xz - eye.xz);
    // What is nearer is drawn itself, so its plain shape sinks into the ground.
    worldPosition.y -= 70.0 * (1.0 - smoothstep(0.75, 0.9, distance / fogRange.w));
    float sun = max(dot(normalize(worldNormal), sunWay.xyz), 0.0);
    vec3 color = vertexColor.rgb * ((0.72 + 0.28 * sun) * mix(1.0, 0.12, Night()));
    float share = mix(0.76, 0.955, clamp((distance - 100.0) / 800.0, 0.0, 1.0));
    shown = mix(color, haze.rgb, max(share, haze.a));
    gl_Position = viewProjection * vec4(worldPosition, 1);
}
#fragment
in vec3 shown;
out vec4 result;
void main() {
    result = vec4(shown, 1);
}
