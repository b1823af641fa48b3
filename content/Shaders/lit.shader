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
#if !defined(GLOSS_OFF) && !defined(SKINNED) // people are no ground
#define WET_GROUND
#endif
#vertex
#include "corner-vertex.glsl"
#ifdef CORNER_LIGHT
#include "town.glsl"
#ifdef WET_GROUND
out float wet;
out vec3 puddle; // xy: its place among the puddles; z: by how much it lies below the eye
#endif
void main() {
    PlaceSurface();
    vec3 normal = normalize(worldNormal);
    Surface s = TownSurface(normal);
    shown = Show(Lit(s));
#ifdef WET_GROUND
    wet = worldPosition.y < eye.y ? Wetness(s.color, normal) : 0.0; // roofs seen from below look dry
    shown *= 1.0 - 0.27 * wet; // it is darker
    puddle = vec3(PuddlePlace(), ahead.w > 0.5 ? 1.0 : eye.y - worldPosition.y);
#else
    shown = Hazed(shown);
#endif
}
#endif
#fragment
#include "light.glsl"
#include "patches.glsl"

#ifdef CORNER_LIGHT
in vec3 shown;
#ifdef WET_GROUND
in float wet;
in vec3 puddle;
#endif
void main() {
    Fade(_Alpha);
#ifdef WET_GROUND
    // Wet ground mirrors the haze. It covers half of the picture, so this takes as few steps as will do.
    float flat_ = 1.0 - puddle.z * gl_FragCoord.w, clear = 1.0 - haze.a;
    flat_ *= flat_;
    float water = clamp(Patches(puddle.xy) * 0.7 + 0.51, 0.65, 1.35);
    float mirror = clear * min(wet * (0.08 + 0.82 * flat_ * flat_) * water, 1.0);
    result = vec4(shown * (clear - mirror) + haze.rgb * (haze.a + 0.8 * mirror), 1);
#else
    result = vec4(shown, 1);
#endif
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
        float puddle = smoothstep(0.2, 1.2, Patches(PuddlePlace()));
        s.gloss = max(s.gloss, wet * (0.65 + 0.7 * puddle));
        s.color *= 1.0 - wet * (0.35 + 0.08 * puddle);
    }
#endif
#ifdef SNOW_FEATURE
    float snow = smoothstep(_Snow, min(_Snow + 0.15, 1.0), normal.y);
    if (_Snow >= 1.0 || int(odds.x + 0.5) == Shiny) snow = 0.0; // it sinks in the river
    // On dark level ground, which is the road, it is driven thin.
    float road = smoothstep(0.45, 0.35, max(dry.r, max(dry.g, dry.b))) * step(0.98, normal.y);
    snow *= 1.0 - road * (0.57 - 0.075 * Patches(PuddlePlace()));
    s.color = mix(s.color, vec3(0.90, 0.93, 0.97), snow);
    s.gloss *= 1.0 - snow;
#endif
    result = vec4(Hazed(Show(Lit(s))), 1);
}
#endif
