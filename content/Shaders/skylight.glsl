// The light of the sky, for vertex and fragment programs.
#include "haze.glsl"

// 0 at the horizon, 1 about a quarter up, 2 above. It starts softly, or one would see a line where the ground ends.
float Up(vec3 way) {
    return 2.21 * (sqrt(max(way.y, 0.0) + 0.01) - 0.1);
}

vec3 SkyLight(vec3 way) {
    float up = Up(way);
    vec3 light = up < 1.0 ? mix(skyEdge.rgb, skyMiddle.rgb, up) : mix(skyMiddle.rgb, skyTop.rgb, up - 1.0);
    return mix(light, skySunSide.rgb, SunSide(way));
}

float Brightness(vec3 light) {
    return dot(light, vec3(0.3, 0.59, 0.11));
}

// What a smooth surface mirrors in this direction: the street, and above the roofs a quiet sky.
vec3 Mirrored(vec3 way) {
    vec3 open = SkyLight(way);
    open = mix(open, vec3(Brightness(open)), 0.3);
    vec3 street = below.rgb * 0.13 + sunColor.rgb * 0.16;
    float roofs = 0.16 + 0.05 * sin(7.0 * way.x + 4.0 * way.z);
    return mix(street, open, smoothstep(roofs - 0.05, roofs + 0.05, way.y));
}
