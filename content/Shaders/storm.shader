#draw transparent bothsides
#vertex
#include "clouds.glsl"
#include "skyway.glsl"
flat out vec3 dark;
void main() {
    PlaceSky();
    dark = Show(CloudShade(CloudLight()));
}
#fragment
#include "frame.glsl"
#include "patches.glsl"
in vec3 way;
flat in vec3 dark;
out vec4 result;

// The torn grey cover of a storm.
float Storm(vec3 to) {
    vec2 at = to.xz / (max(to.y, 0.0) + 0.12) * 1.3 + eye.w * 0.004;
    float cloud = 0.375 + 0.14 * Patches(at * 0.45) + 0.09 * Patches(at.yx * 1.03 + 0.4);
    return cloud * smoothstep(0.02, 0.22, to.y) * skyTop.w;
}

void main() {
    result = vec4(dark, Storm(normalize(way)));
}
