// The horizon and the haze in its colour, for vertex and fragment programs.
#include "frame.glsl"
const vec3 horizonDay = vec3(0.85, 1.65, 3.2);
const vec3 horizonNight = vec3(0.045, 0.060, 0.115);
const vec3 horizonDusk = vec3(7.0, 2.3, 0.85);

// From amounts of light to display values: bright light bends softly towards white.
vec3 Show(vec3 light) {
    vec3 bent = clamp(light * (1.0 + light * 0.075) / (1.0 + light) * 1.12, 0.0, 1.0);
    vec3 root = sqrt(bent);
    return root * (1.15 - 0.15 * root); // close to the power of 1 / 2.2
}

// 1 when the sun stands low: the horizon then takes its colour.
float LowSun() {
    return 1.0 - smoothstep(0.05, 0.55, sunWay.y);
}
vec3 SunHue() {
    return sky.rgb / max(max(sky.r, max(sky.g, sky.b)), 0.01);
}
vec3 Overcast(vec3 color) {
    return mix(color, vec3(dot(color, vec3(0.35, 0.4, 0.2))) * vec3(0.92, 0.97, 1.06), sky.w);
}

vec3 HazeColor() {
    float low = LowSun();
    vec3 tint = mix(vec3(1), SunHue(), 0.35 + 0.65 * low);
    vec3 day = mix(horizonDay * tint, horizonDusk, low * ambient.w * 0.9);
    vec3 horizon = mix(horizonNight, day, ambient.w * ambient.w * mix(1.0, 0.55, low));
    return mix(fogColor.rgb * mix(0.25, 1.0, ambient.w), Show(Overcast(horizon)), 0.6);
}

// The share of the haze that covers a place.
float Fog(vec3 place) {
    if (fogColor.a < 0.5) return 0.0;
    float distance = length(place - eye.xyz);
    float density = distance * fogRange.z;
    float share = fogColor.a < 1.5 ? clamp((distance - fogRange.x) / max(fogRange.y - fogRange.x, 0.01), 0.0, 1.0)
                                   : 1.0 - exp(-(fogColor.a < 2.5 ? density : density * density));
    // It closes before the camera's far plane, so that nothing is seen to end there.
    return max(share, smoothstep(0.6, 1.0, distance / fogRange.w));
}
