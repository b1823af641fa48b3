// The surfaces of a car.
Surface CarSurface() {
    int kind = int(odds.x + 0.5);
    vec3 color = vertexColor.rgb * MainPicture();
    if (kind == Paint) color *= _Color.rgb;
    if (kind == Contrast) { // black or cream, whichever the paint is not
        bool isLight = color.g > 0.3;
        float likeness = isLight ? min(_Color.r, min(_Color.g, _Color.b)) - 0.64 : 0.42 - max(_Color.r, max(_Color.g, _Color.b));
        if (likeness >= 0.0) color = isLight ? vec3(0.1) : vec3(0.85, 0.81, 0.71);
    }
    if (kind == Rim) color *= _RimColor.rgb;
    if (kind == Brake) color *= _BrakeColor.rgb;
    Surface s = ByKind(kind, color, normalize(worldNormal));
    if (kind == BrakeLamp) {
        s.gloss = 0.5;
        s.glow = ToLinear(color) * (_Intensity * 5.0 + Night() * 0.5) + vec3(0.25, 0, 0) * _Intensity;
    }
    return s;
}

// Paint keeps its hue: what it mirrors is bright or dark, but hardly blue or grey.
#ifdef CORNER_LIGHT
vec3 PaintLight(Surface s) {
    vec3 toEye = ToEye(worldPosition);
    float facing = max(dot(s.normal, toEye), 0.0), flat_ = 1.0 - facing;
    float up = 2.0 * facing * s.normal.y - toEye.y; // where the mirrored ray goes
    float open = dot(above.rgb, vec3(0.3)) + dot(sunColor.rgb, vec3(0.35));
    open *= smoothstep(0.1, 0.3, up) * (1.25 - 0.75 * up);
    vec3 paint = ToLinear(s.color) * 0.9;
    return paint * (Daylight(s.normal, 1.0) + open * 0.7) + vec3(0.9, 0.97, 1.08) * (open * 0.3 * flat_ * flat_ * flat_ * flat_);
}
#else
vec3 PaintLight(Surface s, Received r) {
    vec3 toEye = ToEye(worldPosition);
    vec3 seen = reflect(-toEye, s.normal);
    vec3 paint = ToLinear(s.color);
    float most = max(paint.r, max(paint.g, paint.b));
    vec3 hue = mix(vec3(1), paint / max(most, 0.001), smoothstep(0.02, 0.2, most));
    float scene = Brightness(Mirrored(seen));
    vec3 mirrored = mix(hue, vec3(1, 0.97, 0.92), 0.35) * scene;
    float mirror = 0.05 + 0.6 * Grazing(s.normal, toEye);
    // A flat roof mirrors the sun as a whole, so that must not turn it white.
    vec3 sun = mix(hue, vec3(1), 0.4) * sunColor.rgb * (1.8 * r.unshadowed * pow(max(dot(seen, sunWay.xyz), 0.0), 180.0));
    return mix(paint * (r.light * 0.85 + scene * 0.32), mirrored, mirror) + sun;
}
#endif

vec3 CarLight(Surface s) {
    int kind = int(odds.x + 0.5);
    bool isPainted = kind == Paint || kind == Contrast;
#ifdef CORNER_LIGHT
    return isPainted ? PaintLight(s) : Lit(s);
#else
    Received r = Receive(s, ToEye(worldPosition));
    return isPainted ? PaintLight(s, r) : Lit(s, r);
#endif
}
