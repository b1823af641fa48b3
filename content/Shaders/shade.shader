#draw transparent nearer
#vertex
#include "vertex.glsl"
#fragment
in vec4 vertexColor; // how dark it is
in vec4 haze;
out vec4 result;
void main() {
    result = vec4(0.10, 0.085, 0.10, vertexColor.r * (1.0 - haze.a));
}
