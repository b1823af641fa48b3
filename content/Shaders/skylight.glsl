// The light of the sky, for vertex and fragment programs.
#include "haze.glsl"
const vec3 moonColor = vec3(0.10, 0.14, 0.24);

float Night() {
    return 1.0 - ambient.w;
}

// Away from the sun, from 0 at the horizon to 1 above.
vec3 SkyColor(float height) {
    vec3 day = mix(horizonDay, vec3(0.07, 0.34, 1.7), pow(height, 0.45));
    vec3 night = mix(horizonNight, vec3(0.006, 0.011, 0.034), pow(height, 0.5));
    float low = LowSun();
    vec3 tint = mix(vec3(1), SunHue(), clamp((0.35 + 0.65 * low) * pow(1.0 - height, 2.5), 0.0, 1.0));
    day = mix(day * tint, horizonDusk, low * ambient.w * 0.9 * pow(1.0 - height, 4.0));
    return Overcast(mix(night, day, ambient.w * ambient.w * mix(1.0, 0.55, low)));
}

vec3 SkyLight(vec3 way) {
    float height = clamp(way.y, 0.0, 1.0);
    float toSun = max(dot(way, sunWay.xyz), 0.0);
    return SkyColor(height) + sunColor.rgb * (0.6 * pow(toSun, 10.0) * (1.0 - height));
}

vec3 CloudLight() {
    return (sunColor.rgb * 0.9 + ambient.rgb * 0.35) * mix(0.35, 1.0, ambient.w) + moonColor * (0.25 * Night());
}
