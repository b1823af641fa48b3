// What the fragment programs of the world have in common.
#include "skylight.glsl"
#include "surface.glsl"
uniform sampler2D depths;

in vec3 worldPosition;
in vec3 worldNormal;
in vec4 vertexColor;
in vec2 uv;
flat in vec4 odds;
in vec4 haze;
out vec4 result;

// Covers what is far away with the haze that the vertex program worked out.
vec3 Hazed(vec3 display) {
    return mix(display, haze.rgb, haze.a);
}

// Dots that thin out, for opaque surfaces that fade.
void Fade(float alpha) {
#ifdef FADED
    vec2 p = floor(gl_FragCoord.xy);
    if (fract(52.9829189 * fract(dot(p, vec2(0.06711056, 0.00583715)))) > alpha) discard;
#endif
}

// How much of a soft particle shows where it cuts into something.
float Softness() {
#ifdef SOFT
    vec2 at = gl_FragCoord.xy * picture.zw;
    vec4 behind = toWorld * vec4(at * 2.0 - 1.0, texture(depths, at).r * 2.0 - 1.0, 1);
    vec3 way = behind.xyz / behind.w - worldPosition;
    return clamp(dot(way, ahead.xyz) * 1.5, 0.0, 1.0);
#else
    return 1.0;
#endif
}
