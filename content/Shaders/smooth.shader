#draw opaque nodepthtest nodepthwrite bothsides
#texture _MainTex white
#vertex
uniform samplerBuffer instances;
uniform int firstTexel;
out vec2 uv;
void main() {
    vec2 corner = vec2((gl_VertexID & 1) * 4 - 1, (gl_VertexID & 2) * 2 - 1);
    gl_Position = vec4(corner, 0, 1);
    uv = corner * 0.5 + 0.5;
}
#fragment
in vec2 uv;
out vec4 result;
float Brightness(vec3 c) {
    return dot(c, vec3(0.299, 0.587, 0.114));
}
// Finds edges by their brightness and blends along them.
void main() {
    vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
    vec3 middle = texture(_MainTex, uv).rgb;
    float m = Brightness(middle);
    float nw = Brightness(texture(_MainTex, uv + vec2(-1, 1) * pixel).rgb);
    float ne = Brightness(texture(_MainTex, uv + vec2(1, 1) * pixel).rgb);
    float sw = Brightness(texture(_MainTex, uv + vec2(-1, -1) * pixel).rgb);
    float se = Brightness(texture(_MainTex, uv + vec2(1, -1) * pixel).rgb);
    float least = min(m, min(min(nw, ne), min(sw, se)));
    float most = max(m, max(max(nw, ne), max(sw, se)));
    if (most - least < max(0.04, most * 0.1)) {
        result = vec4(middle, 1);
        return;
    }
    vec2 along = vec2((sw + se) - (nw + ne), (nw + sw) - (ne + se));
    float weak = max((nw + ne + sw + se) * 0.03125, 0.0078125);
    along = clamp(along / (min(abs(along.x), abs(along.y)) + weak), -8.0, 8.0) * pixel;
    vec3 close = 0.5 * (texture(_MainTex, uv + along * (1.0 / 3.0 - 0.5)).rgb + texture(_MainTex, uv + along * (2.0 / 3.0 - 0.5)).rgb);
    vec3 wide = close * 0.5 + 0.25 * (texture(_MainTex, uv - along * 0.5).rgb + texture(_MainTex, uv + along * 0.5).rgb);
    float w = Brightness(wide);
    result = vec4(w < least || w > most ? close : wide, 1);
}
