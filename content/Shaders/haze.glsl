// The tone curve, and the haze in the horizon's colour, for vertex and fragment programs.
#include "frame.glsl"

// From amounts of light to display values; engine/render/drawing/ToneCurve.cpp does the same.
vec3 Show(vec3 light) {
    vec3 x = light * 0.56;
    vec3 bent = min(x * (x * 2.51 + 0.12) / (x * (x * 2.43 + 0.66) + 0.14), 1.0);
    vec3 root = sqrt(bent);
    return root * (1.15 - 0.15 * root); // close to the power of 1 / 2.2
}

// 0 by day to 1 at night.
float Night() {
    return 1.0 - above.w;
}

// How far the sky in this direction has the colour that it has around a low sun.
float SunSide(vec3 way) {
    float near = dot(way, sunPlace.xyz) * 0.5 + 0.5;
    float low = 1.0 - max(way.y, 0.0);
    near *= near;
    return near * near * low * low * low;
}

vec3 HazeColor(vec3 place) {
    return mix(hazeEdge.rgb, hazeSunSide.rgb, SunSide(normalize(place - eye.xyz)));
}

// The share of the haze that covers what stands beyond the camera's far plane.
float HorizonFog(float distance) {
    return mix(0.76, 0.955, clamp((distance - 100.0) / 800.0, 0.0, 1.0));
}

// The share of the haze that covers a place.
float Fog(vec3 place) {
    if (hazeEdge.a < 0.5) return 0.0;
    float distance = length(place - eye.xyz);
    float density = distance * fogRange.z;
    float share = hazeEdge.a < 1.5 ? clamp((distance - fogRange.x) / max(fogRange.y - fogRange.x, 0.01), 0.0, 1.0)
                                   : 1.0 - exp(-(hazeEdge.a < 2.5 ? density : density * density));
    // Before the camera's far plane things become as pale as the horizon that takes their place.
    return max(share, HorizonFog(distance) * smoothstep(0.5, 1.0, distance / fogRange.w));
}
