#draw transparent add bothsides
#vertex
#include "frame.glsl"
#include "skyway.glsl"
void main() {
    PlaceSky();
}
#fragment
#include "haze.glsl"
in vec3 way;
out vec4 result;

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

void main() {
    result = vec4(Show(vec3(0.8, 0.9, 1.0) * Star(normalize(way))), 1);
}
