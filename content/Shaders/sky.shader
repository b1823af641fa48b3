#draw sky nodepthwrite bothsides
#float _Blend 1
#color _Tint 1 1 1 1
#color _EmissionColor 0 0 0 1
#float _Clouds 0
#float _Alpha 1
#vertex
#include "frame.glsl"
uniform samplerBuffer instances;
uniform int firstTexel;
out vec3 way;
out vec3 worldPosition;
out vec3 worldNormal;
out vec4 vertexColor;
out vec2 uv;
flat out vec4 odds;
out vec4 haze;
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
    haze = vec4(0);
}
#fragment
#include "light.glsl"
in vec3 way;
float Noise(vec2 p) {
    vec2 i = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    vec4 n = fract(sin(vec4(dot(i, vec2(127.1, 311.7)), dot(i + vec2(1, 0), vec2(127.1, 311.7)),
                            dot(i + vec2(0, 1), vec2(127.1, 311.7)), dot(i + vec2(1, 1), vec2(127.1, 311.7)))) * 43758.5);
    return mix(mix(n.x, n.y, f.x), mix(n.z, n.w, f.x), f.y);
}
void main() {
    vec3 to = normalize(way);
    vec3 light = SkyLight(vec3(to.x, max(to.y, 0.0), to.z));
    if (to.y > 0.0) {
        // The sun, and stars where it has gone.
        float toSun = dot(to, sunWay.xyz);
        light += sunColor.rgb * (smoothstep(0.9994, 0.9998, toSun) * 12.0 + pow(max(toSun, 0.0), 350.0) * 0.8);
        vec3 grid = to * 220.0;
        vec3 cell = floor(grid);
        float star = fract(sin(dot(cell, vec3(12.9898, 78.233, 37.719))) * 43758.5453);
        if (star > 0.985) {
            float spot = smoothstep(0.35, 0.05, length(grid - cell - 0.5));
            light += vec3(0.8, 0.9, 1.0) * (spot * Night() * Night() * smoothstep(0.03, 0.3, to.y) * fract(star * 911.0));
        }
        // A few flat clouds that drift.
        vec2 at = to.xz / (to.y + 0.12) * 1.3 + eye.w * 0.004;
        float cloud = Noise(at) * 0.55 + Noise(at * 2.3) * 0.3 + Noise(at * 5.1) * 0.15;
        cloud = smoothstep(mix(0.56, 0.1, _Clouds), mix(0.74, 0.9, _Clouds), cloud) * smoothstep(0.02, 0.22, to.y);
        vec3 lit = (sunColor.rgb * 0.9 + ambient.rgb * 0.35) * mix(0.35, 1.0, ambient.w) + moonColor * (0.25 * Night());
        light = mix(light, lit, cloud * 0.75);
    }
    vec3 display = Show(light);
    // Near the ground the fog's colour takes over, so that distant houses end in the sky.
    if (fogColor.a > 0.5) display = mix(HazeColor(), display, smoothstep(0.0, 0.16, to.y));
    result = vec4(display, 1);
}
