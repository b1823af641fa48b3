// The two sides of a cloud.
#include "skylight.glsl"

// At night they are dim, or they would outshine the windows.
vec3 CloudLight() {
    return (sunColor.rgb * 1.1 + above.rgb * 0.45) * mix(1.0, 0.3, Night());
}
vec3 CloudShade(vec3 light) {
    return mix(mix(skyEdge.rgb, skyMiddle.rgb, 0.6), light, 0.38);
}
