#draw sky nodepthwrite bothsides
#float _Blend 1
#color _Tint 1 1 1 1
#color _EmissionColor 0 0 0 1
#float _Clouds 0
#float _Alpha 1
#keyword STORM
#keyword STARS
#vertex
#include "clouds.glsl"
#include "skyway.glsl"
flat out vec3 shades[4]; // edge, middle, top and sun side
flat out vec3 dark;

void main() {
    PlaceSky();
    shades = vec3[4](skyEdge.rgb, skyMiddle.rgb, skyTop.rgb, skySunSide.rgb);
#ifdef PLAIN_LIGHT
    for (int i = 0; i < 4; i++) shades[i] = Show(shades[i]);
#endif
    dark = Show(CloudShade(CloudLight()));
}
#fragment
#include "skylight.glsl"
in vec3 way;
flat in vec3 shades[4];
flat in vec3 dark;
out vec4 result;

#ifdef STORM
#include "patches.glsl"
// The torn grey cover of a storm.
float Cover(vec3 to) {
    vec2 at = to.xz / (max(to.y, 0.0) + 0.12) * 1.3 + eye.w * 0.004;
    float cloud = 0.375 + 0.14 * Patches(at * 0.45) + 0.09 * Patches(at.yx * 1.03 + 0.4);
    return clamp(cloud, 0.0, 1.0) * smoothstep(0.02, 0.22, to.y) * skyTop.w;
}
#endif

#ifdef STARS
// How bright the star in this direction is, if there is one.
float Star(vec3 to) {
    vec3 grid = to * 220.0;
    vec3 cell = floor(grid);
    vec3 p = fract(cell * 0.1031);
    p += dot(p, p.zyx + 31.32);
    float star = fract((p.x + p.y) * p.z);
    vec3 off = grid - cell - 0.5;
    return step(0.985, star) * max(1.0 - dot(off, off) * 9.0, 0.0) * Night() * Night() * clamp(to.y * 3.5, 0.0, 1.0) * fract(star * 911.0) * (1.0 - skyTop.w);
}
#endif

void main() {
    vec3 to = normalize(way);
    float up = Up(to);
    vec3 open = mix(up < 1.0 ? mix(shades[0], shades[1], up) : mix(shades[1], shades[2], up - 1.0), shades[3], SunSide(to));
    float toSun = to.y > 0.0 ? dot(to, sunPlace.xyz) : 0.0;
    float disc = smoothstep(0.9994, 0.9998, toSun);
#ifdef PLAIN_LIGHT
    result = vec4(open + sunColor.rgb * disc, 1);
#else
    result = vec4(Show(open + sunColor.rgb * (disc * 12.0 + pow(max(toSun, 0.0), 350.0) * 0.8)), 1);
#endif
#ifdef STORM
    result.rgb = mix(result.rgb, dark, Cover(to));
#endif
#ifdef STARS
    result.rgb += Show(vec3(0.8, 0.9, 1.0) * Star(to));
#endif
}
