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
in vec3 way;
flat in vec3 dark;
out vec4 result;

vec4 Chances(vec4 seeds) {
    vec4 p = fract(seeds * 0.1031);
    return fract(p * (p + 33.33) * (p * 2.0 + 19.19));
}
float Noise(vec2 p) {
    vec2 i = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    vec4 n = Chances(i.x + i.y * 57.0 + vec4(0, 1, 57, 58));
    return mix(mix(n.x, n.y, f.x), mix(n.z, n.w, f.x), f.y);
}
// The torn grey cover of a storm.
float Storm(vec3 to) {
    vec2 at = to.xz / (max(to.y, 0.0) + 0.12) * 1.3 + eye.w * 0.004;
    float cloud = Noise(at) * 0.62 + Noise(at * 2.3) * 0.38;
    return 0.75 * smoothstep(0.1, 0.9, cloud) * smoothstep(0.02, 0.22, to.y) * skyTop.w;
}

void main() {
    result = vec4(dark, Storm(normalize(way)));
}
