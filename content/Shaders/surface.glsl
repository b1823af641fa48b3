// What a surface is, and how sun and sky light it, for vertex and fragment programs. Comes after skylight.glsl.
const float sunScale = 2.3;   // at noon a white wall in the sun is just short of white,
const float shadeScale = 0.3; // and about half as bright in the shade

struct Surface {
    vec3 color;  // display values
    vec3 normal; // length 1
    float gloss; // 0 dull to 1 a mirror at flat angles
    vec3 glow;   // its own light
};

vec3 ToLinear(vec3 c) {
    return c * (c * (c * 0.305306011 + 0.682171111) + 0.012522878);
}
// From dusk on lamps and windows are lit.
float LampsOn() {
    return smoothstep(0.3, 0.55, Night());
}

// The main picture of an opaque surface.
#ifdef NO_PICTURE
#define MainPicture() vec3(1)
#else
#define MainPicture() texture(_MainTex, uv * _MainTex_ST.xy + _MainTex_ST.zw).rgb
#endif

// Of the sun that share is added which no shadow takes.
vec3 Daylight(vec3 normal, float unshadowed) {
    float towardsSun = dot(normal, sunWay.xyz);
    // A little of the sun's side also reaches what it does not shine on, so that no two walls look the same.
    vec3 light = mix(below.rgb, above.rgb, normal.y * 0.5 + 0.5) * (shadeScale * (0.88 + 0.12 * towardsSun));
    vec3 sun = sunColor.rgb;
#ifndef SHADOWS
    // Without the blue of shadows beside it, the sun would dye whole streets.
    sun = mix(sun, vec3(Brightness(sun)), 0.35 * smoothstep(0.9, 1.0, normal.y));
#endif
    return light + sun * (max(towardsSun, 0.0) * unshadowed * sunScale);
}

vec3 ToEye(vec3 place) {
    return ahead.w > 0.5 ? -ahead.xyz : normalize(eye.xyz - place);
}

// 0 for a surface seen from straight ahead to 1 at the flattest angle, where all surfaces mirror.
float Grazing(vec3 normal, vec3 toEye) {
    float flat_ = 1.0 - max(dot(normal, toEye), 0.0);
    return flat_ * flat_ * flat_ * flat_ * flat_;
}
float LeastMirrored(float gloss) {
    return mix(0.07, 0.24, gloss);
}
