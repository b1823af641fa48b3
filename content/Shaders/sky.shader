#draw sky nodepthwrite bothsides
#float _Blend 1
#color _Tint 1 1 1 1
#color _EmissionColor 0 0 0 1
#float _Clouds 0
#float _Alpha 1
#vertex
#include "skylight.glsl"
uniform samplerBuffer instances;
uniform int firstTexel;
out vec3 way;
out vec3 worldPosition;
out vec3 worldNormal;
out vec4 vertexColor;
out vec2 uv;
flat out vec4 odds;
out vec4 haze;
flat out vec3 shades[4]; // as shown: at the horizon, a quarter up, above, and of clouds
void main() {
    LOAD_PROPERTIES(firstTexel)
    // A triangle over the whole picture, as far away as can be.
    vec2 corner = vec2((gl_VertexID & 1) * 4 - 1, (gl_VertexID & 2) * 2 - 1);
    gl_Position = vec4(corner, 1, 1);
    vec4 far = toWorld * vec4(corner, 1, 1);
    vec4 near = toWorld * vec4(corner, -1, 1);
    way = far.xyz / far.w - near.xyz / near.w;
    worldPosition = eye.xyz;
    worldNormal = vec3(0, 1, 0);
    vertexColor = vec4(1);
    uv = vec2(0);
    odds = vec4(0);
    haze = vec4(HazeColor(), 0);
    shades[0] = Show(SkyColor(0.0));
    shades[1] = Show(SkyColor(0.25));
    shades[2] = Show(SkyColor(1.0));
    shades[3] = Show(CloudLight());
}
#fragment
#include "light.glsl"
in vec3 way;
flat in vec3 shades[4];
vec4 Chances(vec4 seeds) {
    vec4 p = fract(seeds * 0.1031);
    return fract(p * (p + 33.33) * (p * 2.0 + 19.19));
}
float Noise(vec2 p) {
    vec2 i = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    vec4 n = Chances(i.x + i.y * 57.0 + vec4(0, 1, 57, 58));
    return mix(mix(n.x, n.y, f.x), mix(n.z, n.w, f.x), f.y);
}
// How bright the star in this direction is, if there is one.
float Star(vec3 to) {
    vec3 grid = to * 220.0;
    vec3 cell = floor(grid);
    vec3 p = fract(cell * 0.1031);
    p += dot(p, p.zyx + 31.32);
    float star = fract((p.x + p.y) * p.z);
    vec3 off = grid - cell - 0.5;
    return step(0.985, star) * max(1.0 - dot(off, off) * 9.0, 0.0) * Night() * Night() * clamp(to.y * 3.5, 0.0, 1.0) * fract(star * 911.0);
}
// A few flat clouds that drift.
float Cloud(vec3 to) {
    vec2 at = to.xz / (max(to.y, 0.0) + 0.12) * 1.3 + eye.w * 0.004;
#ifdef PLAIN_LIGHT
    float cloud = Noise(at) * 0.62 + Noise(at * 2.3) * 0.38;
#else
    float cloud = Noise(at) * 0.55 + Noise(at * 2.3) * 0.3 + Noise(at * 5.1) * 0.15;
#endif
    return 0.75 * smoothstep(mix(0.56, 0.1, _Clouds), mix(0.74, 0.9, _Clouds), cloud) * smoothstep(0.02, 0.22, to.y);
}
void main() {
    vec3 to = normalize(way);
    float toSun = to.y > 0.0 ? dot(to, sunWay.xyz) : 0.0;
    float disc = smoothstep(0.9994, 0.9998, toSun);
#ifdef PLAIN_LIGHT
    float up = sqrt(max(to.y, 0.0)) * 2.0;
    vec3 display = up < 1.0 ? mix(shades[0], shades[1], up) : mix(shades[1], shades[2], up - 1.0);
    display = mix(display + sunColor.rgb * disc + Star(to) * 0.8, shades[3], Cloud(to));
#else
    vec3 light = SkyLight(vec3(to.x, max(to.y, 0.0), to.z));
    light += sunColor.rgb * (disc * 12.0 + pow(max(toSun, 0.0), 350.0) * 0.8) + vec3(0.8, 0.9, 1.0) * Star(to);
    vec3 display = Show(mix(light, CloudLight(), Cloud(to)));
#endif
    // Near the ground the fog's colour takes over, so that distant houses end in the sky.
    if (fogColor.a > 0.5) display = mix(haze.rgb, display, smoothstep(0.0, 0.16, to.y));
    result = vec4(display, 1);
}
