// Light on surfaces. All is added up as amounts of light; Show turns it into display values at the end.
#include "fragment.glsl"
uniform sampler2DArrayShadow shadowMaps;

float SunShadow(vec3 place, vec3 normal) {
    float depth = dot(place - eye.xyz, ahead.xyz);
    int count = int(counts.y + 0.5);
    int map = 0;
    while (map < count && depth > shadowEnds[map]) map++;
    if (map >= count) return 1.0;
    // Soft shadows look further around, so they must stand further off the surface.
    vec3 moved = place + normal * (shadowTexels[map] * (1.0 + shadowBias.y + sunColor.a * 0.7)) + sunWay.xyz * shadowBias.x;
    vec3 at = (shadowMatrices[map] * vec4(moved, 1)).xyz * 0.5 + 0.5;
    float lit;
    if (sunColor.a < 0.5) {
        lit = texture(shadowMaps, vec4(at.xy, map, at.z));
    } else {
        // Four looks, each already a blend of four pixels.
        vec2 step = vec2(0.8, -0.8) / float(textureSize(shadowMaps, 0).x);
        lit = 0.25 * (texture(shadowMaps, vec4(at.xy + step.xx, map, at.z)) + texture(shadowMaps, vec4(at.xy + step.xy, map, at.z)) +
                      texture(shadowMaps, vec4(at.xy + step.yx, map, at.z)) + texture(shadowMaps, vec4(at.xy + step.yy, map, at.z)));
    }
    float end = shadowEnds[count - 1];
    float fade = clamp((depth - end * 0.85) / (end * 0.15), 0.0, 1.0);
    return mix(1.0, lit, sunWay.w * (1.0 - fade));
}

// What reaches a surface.
struct Received {
    vec3 light;       // for its colour
    vec3 shine;       // highlights, for its gloss
    float unshadowed; // share of the sun
};

Received Receive(Surface s, vec3 toEye) {
    float unshadowed = 1.0;
    float sun = max(dot(s.normal, sunWay.xyz), 0.0);
#if defined(SHADOWS) && !defined(UNSHADOWED)
    if (sun > 0.0 && counts.y > 0.5 && odds.y > 0.5) unshadowed = SunShadow(worldPosition, s.normal);
#endif
    vec3 light = Daylight(s.normal, unshadowed);
#ifdef PLAIN_LIGHT
    vec3 shine = vec3(0);
#else
    vec3 shine = sunColor.rgb * (pow(max(dot(s.normal, normalize(sunWay.xyz + toEye)), 0.0), 90.0) * sun * unshadowed * 6.0);
#endif
#ifdef LAMPS
    for (int i = 0; i < int(counts.x + 0.5); i++) {
        vec3 way = lamps[i].place.xyz - worldPosition;
        float distance = length(way);
        way /= max(distance, 0.001);
        bool isSpot = lamps[i].way.w > -1.5;
        float reach = clamp(1.0 - pow(distance / lamps[i].place.w, 4.0), 0.0, 1.0);
        float cone = isSpot ? smoothstep(lamps[i].way.w, mix(lamps[i].way.w, 1.0, 0.5), dot(-way, lamps[i].way.xyz)) : 1.0;
        vec3 amount = lamps[i].color.rgb * (reach * reach * cone * 6.0 / (2.6 + distance * distance * 0.12));
        light += amount * max(dot(s.normal, way), 0.0);
#ifdef WET_GROUND
        if (s.normal.y > 0.97) {
            // The lamp's picture in the water is drawn out towards the eye.
            float near = clamp(1.0 - distance / (2.2 * lamps[i].place.w), 0.0, 1.0);
            float along = max(dot(normalize(-toEye.xz), normalize(way.xz)), 0.0);
            float seen = isSpot ? clamp(max(-lamps[i].way.y, dot(lamps[i].way.xyz, toEye)), 0.0, 1.0) : 1.0;
            shine += lamps[i].color.rgb * (pow(along, 120.0 + 12.0 * distance) * near * near * (1.0 - toEye.y) * 1.6 * seen);
            continue;
        }
#endif
        shine += amount * pow(max(dot(s.normal, normalize(way + toEye)), 0.0), 60.0);
    }
#endif
    return Received(light, shine, unshadowed);
}

vec3 Lit(Surface s, Received r) {
    vec3 toEye = ToEye(worldPosition);
    vec3 color = ToLinear(s.color) * r.light;
    if (s.gloss > 0.0) {
        float least = LeastMirrored(s.gloss);
#ifdef WET_GROUND
        if (s.normal.y > 0.97) least = 0.04;
#endif
        float mirror = s.gloss * mix(least, 1.0, Grazing(s.normal, toEye));
        color = mix(color, Mirrored(reflect(-toEye, s.normal)), mirror) + r.shine * s.gloss;
    }
    return color + s.glow;
}

vec3 Lit(Surface s) {
    return Lit(s, Receive(s, ToEye(worldPosition)));
}
