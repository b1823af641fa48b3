#draw opaque
#color _Color 1 1 1 1
#color _RimColor 0.75 0.76 0.78 1
#color _BrakeColor 0.35 0.35 0.37 1
#texture _MainTex white
#float _Intensity 0
#float _Alpha 1
#include "corner.glsl"
#vertex
#include "corner-vertex.glsl"
#ifdef CORNER_LIGHT
#include "car.glsl"
void main() {
    PlaceSurface();
    shown = Hazed(Show(CarLight(CarSurface())));
}
#endif
#fragment
#include "light.glsl"
#ifdef CORNER_LIGHT
in vec3 shown;
void main() {
    Fade(_Alpha);
    result = vec4(shown, 1);
}
#else
#include "kinds.glsl"
#include "car.glsl"
void main() {
    Fade(_Alpha);
    result = vec4(Hazed(Show(CarLight(CarSurface()))), 1);
}
#endif
