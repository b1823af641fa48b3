// The surface of lit.shader in dry weather. _Blend takes the town towards one quiet colour.
Surface TownSurface(vec3 normal) {
    int kind = int(odds.x + 0.5);
    vec3 color = vertexColor.rgb * MainPicture();
    if (kind == Paint) color *= _Color.rgb;
    color = mix(color, vec3(dot(color, vec3(0.3, 0.59, 0.11))), _Blend);
    Surface s = ByKind(kind, color, normal);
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
