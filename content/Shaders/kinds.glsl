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
    if (kind == Window) s.gloss = 1.0 - 0.7 * LampsOn();
    if (kind == LampGlass) s.glow = ToLinear(color) * vec3(3.6, 2.7, 1.6) * LampsOn();
    return s;
}
