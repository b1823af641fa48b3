#draw opaque
#color _Color 1 1 1 1
#texture _MainTex white
#color _EmissionColor 0 0 0 1
#float _Bump 0
#float _Mode 0
#float _Gloss 0
#float _Blend 0
#float _Snow 1
#float _Alpha 1
#keyword SNOW_FEATURE
#keyword BUMP_OFF
#keyword GLOSS_OFF
#include "corner.glsl"
#vertex
#include "corner-vertex.glsl"
#ifdef CORNER_LIGHT
#include "town.glsl"
out float wet;
void main() {
    PlaceSurface();
    vec3 normal = normalize(worldNormal);
    Surface s = TownSurface(normal);
    shown = Show(Lit(s));
    wet = worldPosition.y < eye.y ? Wetness(s.color, normal) : 0.0; // roofs seen from below look dry
}
#endif
#fragment
#if !defined(GLOSS_OFF) && !defined(SKINNED) // people are no ground
#define WET_GROUND
#endif
#include "light.glsl"
// Nearly sines, at a third of their cost where a processor draws.
vec2 Waves(vec2 x) {
    vec2 t = 2.0 * fract(x * 0.15915494 + 0.5) - 1.0;
    return 4.0 * t * (1.0 - abs(t));
}
// 0 to 1 over the ground, in uneven patches a few metres across.
float Patches() {
    vec2 p = worldPosition.xz * vec2(0.9, 0.45);
    p += 1.3 * Waves(p.yx * 0.73 + 1.7) + 0.35 * Waves(p.yx * 2.31);
    return 0.5 + 0.25 * dot(Waves(p), vec2(1));
}
float Puddles() {
    return smoothstep(0.55, 0.8, Patches());
}

#ifdef CORNER_LIGHT
in vec3 shown;
in float wet;
void main() {
    Fade(_Alpha);
    vec3 color = shown;
#ifdef WET_GROUND
    // Wet ground is darker, and mirrors the haze.
    float puddle = Puddles(), flat_ = 1.0 - max(ToEye(worldPosition).y, 0.0);
    float mirror = wet * (0.65 + 0.7 * puddle) * (0.08 + 0.92 * flat_ * flat_ * flat_ * flat_ * flat_);
    color = mix(color * (1.0 - wet * (0.24 + 0.06 * puddle)), haze.rgb * 0.8, min(mirror, 1.0));
#endif
    result = vec4(Hazed(color), 1);
}
#else
#include "kinds.glsl"
#include "town.glsl"
void main() {
    Fade(_Alpha);
    vec3 normal = normalize(worldNormal);
#if !defined(BUMP_OFF) && !defined(SKINNED)
    // Gives large faces a fine grain.
    if (_Bump > 0.0) {
        vec3 grain = fract(sin(floor(worldPosition * 24.0) * vec3(12.99, 78.23, 37.72)) * 43758.5);
        normal = normalize(normal + (grain - 0.5) * (_Bump * 0.12));
    }
#endif
    Surface s = TownSurface(normal);
    vec3 dry = s.color;
#ifdef WET_GROUND
    float wet = Wetness(dry, normal);
    if (wet > 0.0) {
        float puddle = Puddles();
        s.gloss = max(s.gloss, wet * (0.65 + 0.7 * puddle));
        s.color *= 1.0 - wet * (0.35 + 0.08 * puddle);
    }
#endif
#ifdef SNOW_FEATURE
    float snow = smoothstep(_Snow, min(_Snow + 0.15, 1.0), normal.y);
    if (_Snow >= 1.0 || int(odds.x + 0.5) == Shiny) snow = 0.0; // it sinks in the river
    // On dark level ground, which is the road, it is driven thin.
    float road = smoothstep(0.45, 0.35, max(dry.r, max(dry.g, dry.b))) * step(0.98, normal.y);
    snow *= 1.0 - road * (0.72 - 0.3 * Patches());
    s.color = mix(s.color, vec3(0.90, 0.93, 0.97), snow);
    s.gloss *= 1.0 - snow;
#endif
    result = vec4(Hazed(Show(Lit(s))), 1);
}
#endif
