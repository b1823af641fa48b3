// At night one storey of one side of a house is lit or dark as a whole.
vec3 RoomLight(vec3 normal) {
    vec3 side = floor(normal * 2.3 + 0.5); // no step lies at 0 or 1, where most walls are
    float seed = fract(dot(vec4(side, floor((worldPosition.y - 0.6) / 3.0)), vec4(0.129, 0.41, 0.782, 0.377)) + floor(odds.z * 64.0) * 0.917);
    float chance = fract(seed * (seed + 33.33) * 17.0);
    return chance > 0.45 ? mix(vec3(1.0, 0.50, 0.16), vec3(0.95, 0.72, 0.42), fract(chance * 7.0)) * (0.7 * LampsOn()) : vec3(0);
}

// The surface of lit.shader in dry weather. _Blend takes the town towards one quiet colour.
Surface TownSurface(vec3 normal) {
    int kind = int(odds.x + 0.5);
    vec3 color = vertexColor.rgb * MainPicture();
    if (kind == Paint) color *= _Color.rgb;
    color = mix(color, vec3(dot(color, vec3(0.3, 0.59, 0.11))), _Blend);
    Surface s = ByKind(kind, color, normal);
#ifndef SKINNED
    if (kind == Window) s.glow = RoomLight(normal);
#endif
    s.glow += ToLinear(_EmissionColor.rgb);
    return s;
}

// Wet ground mirrors; walls stay dull, and grass nearly so.
float Wetness(vec3 color, vec3 normal) {
    float grass = smoothstep(0.04, 0.12, color.g - color.r);
    return _Gloss * smoothstep(0.6, 0.95, normal.y) * (1.0 - 0.8 * grass);
}

// Its place among the puddles, which lie some 7 by 14 metres apart.
vec2 PuddlePlace() {
    return worldPosition.xz * vec2(0.1432, 0.0716);
}
