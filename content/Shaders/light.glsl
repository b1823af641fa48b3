// Light on surfaces. All is added up as amounts of light; Show turns it into display values at the end.
#include "skylight.glsl"
uniform sampler2DArrayShadow shadowMaps;
uniform sampler2D depths;

in vec3 worldPosition;
in vec3 worldNormal;
in vec4 vertexColor;
in vec2 uv;
flat in vec4 odds;
in vec4 haze;
out vec4 result;

const float sunScale = 2.3;      // at noon a white wall in the sun is just short of white,
const float ambientScale = 0.30; // and about half as bright in the shade
const vec3 ambientAbove = vec3(0.86, 1.0, 1.22);
const vec3 ambientBelow = vec3(0.72, 0.62, 0.50);
const vec3 moonWay = vec3(0.36, 0.80, -0.48);

vec3 ToLinear(vec3 c) {
    return c * (c * (c * 0.305306011 + 0.682171111) + 0.012522878);
}
// From dusk on lamps and windows are lit.
float LampsOn() {
    return smoothstep(0.3, 0.55, Night());
}

// Covers what is far away with the haze that the vertex program worked out.
vec3 Hazed(vec3 display) {
    return mix(display, haze.rgb, haze.a);
}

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
        // Nine looks, each already a blend of four pixels.
        float step = 1.0 / float(textureSize(shadowMaps, 0).x);
        lit = 0.0;
        for (int y = -1; y <= 1; y++)
            for (int x = -1; x <= 1; x++)
                lit += texture(shadowMaps, vec4(at.xy + vec2(x, y) * step * 1.2, map, at.z));
        lit /= 9.0;
    }
    float end = shadowEnds[count - 1];
    float fade = clamp((depth - end * 0.85) / (end * 0.15), 0.0, 1.0);
    return mix(1.0, lit, sunWay.w * (1.0 - fade));
}

struct Surface {
    vec3 color;  // display values
    vec3 normal; // length 1
    float gloss; // 0 dull to 1 a mirror at flat angles
    vec3 glow;   // its own light
};

vec3 Lit(Surface s) {
    vec3 toEye = ahead.w > 0.5 ? -ahead.xyz : normalize(eye.xyz - worldPosition);
    float towardsSun = dot(s.normal, sunWay.xyz);
    float sun = max(towardsSun, 0.0);
#ifdef SHADOWS
    if (sun > 0.0 && counts.y > 0.5 && odds.y > 0.5) sun *= SunShadow(worldPosition, s.normal);
#endif
    vec3 above = ambient.rgb * ambientAbove, below = ambient.rgb * ambientBelow;
    // A little of the sun's side also reaches what it does not shine on, so that no two walls look the same.
    vec3 light = mix(below, above, s.normal.y * 0.5 + 0.5) * (ambientScale * (0.88 + 0.12 * towardsSun));
    light += sunColor.rgb * (sun * sunScale);
    light += moonColor * (Night() * (0.35 + max(dot(s.normal, moonWay), 0.0)));
#ifdef PLAIN_LIGHT
    vec3 shine = vec3(0);
#else
    vec3 shine = sunColor.rgb * (sun > 0.0 ? pow(max(dot(s.normal, normalize(sunWay.xyz + toEye)), 0.0), 90.0) * sun * 6.0 : 0.0);
#endif
#ifdef LAMPS
    for (int i = 0; i < int(counts.x + 0.5); i++) {
        vec3 way = lamps[i].place.xyz - worldPosition;
        float distance = length(way);
        way /= max(distance, 0.001);
        float reach = clamp(1.0 - pow(distance / lamps[i].place.w, 4.0), 0.0, 1.0);
        float cone = lamps[i].way.w < -1.5 ? 1.0 : smoothstep(lamps[i].way.w, mix(lamps[i].way.w, 1.0, 0.5), dot(-way, lamps[i].way.xyz));
        vec3 amount = lamps[i].color.rgb * (reach * reach * cone * 6.0 / (1.0 + distance * distance * 0.12));
        light += amount * max(dot(s.normal, way), 0.0);
        shine += amount * pow(max(dot(s.normal, normalize(way + toEye)), 0.0), 60.0);
    }
#endif
    vec3 color = ToLinear(s.color) * light;
    if (s.gloss > 0.0) {
        float flat_ = 1.0 - max(dot(s.normal, toEye), 0.0);
        float mirror = s.gloss * (0.08 + 0.92 * flat_ * flat_ * flat_ * flat_ * flat_);
#ifdef PLAIN_LIGHT
        vec3 scene = haze.rgb * haze.rgb * mix(vec3(0.7, 0.9, 1.3), vec3(0.62, 0.65, 0.7), sky.w);
#else
        vec3 seen = reflect(-toEye, s.normal);
        // What lies below the horizon is taken for a quiet ground.
        vec3 scene = SkyLight(vec3(seen.x, max(seen.y, 0.0), seen.z)) * mix(vec3(0.22, 0.20, 0.17), vec3(0.5), smoothstep(-0.05, 0.12, seen.y));
#endif
        color = mix(color, scene, mirror) + shine * s.gloss;
    }
    return color + s.glow;
}

// The main picture of an opaque surface.
#ifdef NO_PICTURE
#define MainPicture() vec3(1)
#else
#define MainPicture() texture(_MainTex, uv * _MainTex_ST.xy + _MainTex_ST.zw).rgb
#endif

// Dots that thin out, for opaque surfaces that fade.
void Fade(float alpha) {
#ifdef FADED
    vec2 p = floor(gl_FragCoord.xy);
    if (fract(52.9829189 * fract(dot(p, vec2(0.06711056, 0.00583715)))) > alpha) discard;
#endif
}

// How much of a soft particle shows where it cuts into something.
float Softness() {
    if (counts.z < 0.5) return 1.0;
    vec2 at = gl_FragCoord.xy * picture.zw;
    vec4 behind = toWorld * vec4(at * 2.0 - 1.0, texture(depths, at).r * 2.0 - 1.0, 1);
    vec3 way = behind.xyz / behind.w - worldPosition;
    return clamp(dot(way, ahead.xyz) * 1.5, 0.0, 1.0);
}
