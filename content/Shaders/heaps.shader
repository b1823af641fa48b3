#draw transparent bothsides
#vertex
#include "clouds.glsl"
// Heaped clouds: a ring of cells around the horizon, each with one cloud at most. The ring turns once in an hour.
out vec2 place; // in widths of the cloud, from the middle of its foot
flat out vec3 sun;
flat out vec3 dark;
flat out vec3 bright;

vec4 Chances(vec4 seeds) {
    vec4 p = fract(seeds * 0.1031);
    return fract(p * (p + 33.33) * (p * 2.0 + 19.19));
}

void main() {
    // Cells around the sky, and the heights between which clouds stand; SceneDrawing.cpp has the sums of the cells.
#ifdef PLAIN_LIGHT
    vec3 ring = vec3(15.0, 0.07, 0.24);
    float cell = float(gl_InstanceID);
#else
    bool isLow = gl_InstanceID < 23;
    vec3 ring = isLow ? vec3(23.0, 0.05, 0.15) : vec3(14.0, 0.13, 0.27);
    float cell = float(isLow ? gl_InstanceID : gl_InstanceID - 23);
#endif
    float cellWidth = 6.2831853 / ring.x;
    vec4 chances = Chances(cell * 3.7 + ring.x + vec4(0, 17, 43, 71));
    float side = fract(chances.y * 7.0) < 0.5 ? -1.0 : 1.0;
    float width = mix(0.55, 1.0, chances.x) * cellWidth;

    place = vec2(mix(-0.45, 0.46, float(gl_VertexID & 1)), 0.34 * float(gl_VertexID >> 1));
    float middle = (cell + 0.5) * cellWidth - eye.w * 6.2831853 / 3600.0;
    float angle = middle + place.x * side * width;
    float height = mix(ring.y, ring.z, chances.y) + place.y * (0.6 + 0.7 * chances.z) * width;
    float flat_ = sqrt(1.0 - height * height);
    vec4 at = InPicture(eye.xyz + vec3(sin(angle) * flat_, height, cos(angle) * flat_) * 100.0);
    bool isThere = chances.w > 0.28 && skyTop.w < 1.0;
    gl_Position = isThere ? at.xyww : vec4(0, 0, 2, 1);

    vec2 ahead = vec2(sin(middle), cos(middle));
    sun = vec3((sunWay.x * ahead.y - sunWay.z * ahead.x) * side, sunWay.y, -dot(sunWay.xz, ahead));
    bright = Show(CloudLight());
    dark = Show(CloudShade(CloudLight()));
}
#fragment
#include "frame.glsl"
in vec2 place;
flat in vec3 sun;
flat in vec3 dark;
flat in vec3 bright;
out vec4 result;

// The balls that make a cloud: middle and radius.
const vec3 balls[6] = vec3[6](vec3(-0.32, 0.01, 0.11), vec3(-0.19, 0.06, 0.15), vec3(-0.03, 0.13, 0.19),
                              vec3(0.13, 0.07, 0.17), vec3(0.26, 0.04, 0.13), vec3(0.37, 0.0, 0.08));

void main() {
    float depth = 0.0;
    vec3 nearest = vec3(0, 0, 1); // the way from its middle, and its radius
    for (int i = 0; i < 6; i++) {
        vec2 off = place - balls[i].xy;
        float inside = balls[i].z * balls[i].z - dot(off, off);
        if (inside > depth) {
            depth = inside;
            nearest = vec3(off, balls[i].z);
        }
    }
    vec3 lean = vec3(nearest.xy, sqrt(depth)) / nearest.z;
    float light = smoothstep(-0.25, 0.75, dot(lean, sun) + 1.2 * place.y - 0.12);
    float cover = smoothstep(0.0, 0.0025, depth) * smoothstep(0.0, 0.012, place.y);
    result = vec4(mix(dark, bright, light), cover * (1.0 - skyTop.w));
}
