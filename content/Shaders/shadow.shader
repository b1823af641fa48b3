#draw opaque
#vertex
#include "vertex.glsl"
#fragment
void main() {}
