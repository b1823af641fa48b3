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
flat out vec3 shades[6]; // edge, middle, top and sun side of the sky, dark and bright side of its clouds

void main() {
    LOAD_PROPERTIES(firstTexel)
    // A triangle over the whole picture, as far away as can be.
    vec2 corner = vec2((gl_VertexID & 1) * 4 - 1, (gl_VertexID & 2) * 2 - 1);
    gl_Position = vec4(corner, 1, 1);
    vec4 far = toWorld * vec4(corner, 1, 1);
    vec4 near = toWorld * vec4(corner, -1, 1);
    way = far.xyz / far.w - near.xyz / near.w;
    // At night they are dim, or they would outshine the windows.
    vec3 bright = (sunColor.rgb * 1.1 + above.rgb * 0.45) * mix(1.0, 0.3, Night());
    vec3 dark = mix(mix(skyEdge.rgb, skyMiddle.rgb, 0.6), bright, 0.38);
    shades = vec3[6](skyEdge.rgb, skyMiddle.rgb, skyTop.rgb, skySunSide.rgb, dark, bright);
#ifdef PLAIN_LIGHT
    for (int i = 0; i < 6; i++) shades[i] = Show(shades[i]);
#endif
}
#fragment
#include "skylight.glsl"
in vec3 way;
flat in vec3 shades[6];
out vec4 result;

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
    return step(0.985, star) * max(1.0 - dot(off, off) * 9.0, 0.0) * Night() * Night() * clamp(to.y * 3.5, 0.0, 1.0) * fract(star * 911.0) * (1.0 - _Clouds);
}
// The torn grey cover of a storm.
float Storm(vec3 to) {
    vec2 at = to.xz / (max(to.y, 0.0) + 0.12) * 1.3 + eye.w * 0.004;
    float cloud = Noise(at) * 0.62 + Noise(at * 2.3) * 0.38;
    return 0.75 * smoothstep(0.1, 0.9, cloud) * smoothstep(0.02, 0.22, to.y) * _Clouds;
}

// Of the balls that make a heaped cloud: middle and radius, in shares of its width.
const vec3 balls[6] = vec3[6](vec3(-0.32, 0.01, 0.11), vec3(-0.19, 0.06, 0.15), vec3(-0.03, 0.13, 0.19),
                              vec3(0.13, 0.07, 0.17), vec3(0.26, 0.04, 0.13), vec3(0.37, 0.0, 0.08));

// A ring of cells around the horizon, each with one cloud at most, between two heights. Answers how much the cloud
// covers, and how far it is lit. The ring turns once in an hour.
vec2 Heaps(vec3 to, float cells, float lowest, float highest) {
    float ring = cells / 6.2831853;
    float along = atan(to.x, to.z) * ring + eye.w * cells / 3600.0;
    float cell = mod(floor(along), cells);
    vec4 chances = Chances(cell * 3.7 + cells + vec4(0, 17, 43, 71));
    float side = fract(chances.y * 7.0) < 0.5 ? -1.0 : 1.0;
    vec2 p = vec2((fract(along) - 0.5) * side, (to.y - mix(lowest, highest, chances.y)) * ring) / mix(0.55, 1.0, chances.x);
    p.y /= 0.6 + 0.7 * chances.z;
    float depth = 0.0;
    vec3 lean = vec3(0);
    for (int i = 0; i < 6; i++) {
        vec2 off = p - balls[i].xy;
        float inside = balls[i].z * balls[i].z - dot(off, off);
        if (inside > depth) {
            depth = inside;
            lean = vec3(off, sqrt(inside)) / balls[i].z;
        }
    }
    vec2 ahead = normalize(to.xz);
    vec3 sun = vec3((sunWay.x * ahead.y - sunWay.z * ahead.x) * side, sunWay.y, -dot(sunWay.xz, ahead));
    float cover = smoothstep(0.0, 0.0025, depth) * smoothstep(0.0, 0.012, p.y) * step(0.28, chances.w);
    return vec2(cover, smoothstep(-0.25, 0.75, dot(lean, sun) + 1.2 * p.y - 0.12));
}
vec3 Cover(vec3 sky, vec2 heap) {
    return mix(sky, mix(shades[4], shades[5], heap.y), heap.x * (1.0 - _Clouds));
}

void main() {
    vec3 to = normalize(way);
    float up = Up(to);
    vec3 open = mix(up < 1.0 ? mix(shades[0], shades[1], up) : mix(shades[1], shades[2], up - 1.0), shades[3], SunSide(to));
    float toSun = to.y > 0.0 ? dot(to, sunPlace.xyz) : 0.0;
    float disc = smoothstep(0.9994, 0.9998, toSun);
#ifdef PLAIN_LIGHT
    open += sunColor.rgb * disc + Star(to) * 0.8;
    open = Cover(open, Heaps(to, 15.0, 0.07, 0.24));
    result = vec4(mix(open, shades[4], Storm(to)), 1);
#else
    open += sunColor.rgb * (disc * 12.0 + pow(max(toSun, 0.0), 350.0) * 0.8) + vec3(0.8, 0.9, 1.0) * Star(to);
    open = Cover(open, Heaps(to, 23.0, 0.05, 0.15));
    open = Cover(open, Heaps(to, 14.0, 0.13, 0.27));
    result = vec4(Show(mix(open, shades[4], Storm(to))), 1);
#endif
}
