// The kinds of surface that the alpha of vertex colours carries; engine/render/SurfaceKind.h has the same list.
const int Plain = 0;
const int Paint = 1;
const int BrakeLamp = 2;
const int Rim = 3;
const int Brake = 4;
const int Tyre = 5;
const int Shiny = 6;
const int Window = 7;
const int LampGlass = 8;
const int SignalRed = 9;
const int SignalGreen = 10;
const int SignalAmber = 11;
const int Contrast = 12;

// What all kinds have in common, whichever shader draws them.
Surface ByKind(int kind, vec3 color, vec3 normal) {
    Surface s = Surface(color, normal, 0.0, vec3(0));
#ifdef SKINNED
    return s; // people are cloth and skin
#endif
    if (kind == Shiny) s.gloss = 0.9;
    if (kind == Tyre) s.gloss = 0.05;
    if (kind == Rim) s.gloss = 0.6;
    if (kind == Window) {
        // One storey of one side of a house is lit or dark as a whole.
        vec3 side = floor(normal * 2.3 + 0.5); // no step lies at 0 or 1, where most walls are
        float seed = fract(dot(vec4(side, floor((worldPosition.y - 0.6) / 3.0)), vec4(0.129, 0.41, 0.782, 0.377)) + floor(odds.z * 64.0) * 0.917);
        float chance = fract(seed * (seed + 33.33) * 17.0);
        s.gloss = 1.0 - 0.7 * LampsOn();
        if (chance > 0.45) s.glow = mix(vec3(1.0, 0.50, 0.16), vec3(0.95, 0.72, 0.42), fract(chance * 7.0)) * (0.7 * LampsOn());
    }
    if (kind == LampGlass) s.glow = ToLinear(color) * vec3(3.6, 2.7, 1.6) * LampsOn();
    return s;
}
