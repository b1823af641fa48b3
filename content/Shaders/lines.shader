#draw transparent bothsides
#vertex
#include "frame.glsl"
layout(location = 0) in vec3 position;
layout(location = 2) in vec4 color;
out vec4 shown;
void main() {
    shown = color;
    gl_Position = InPicture(position);
}
#fragment
in vec4 shown;
out vec4 result;
void main() {
    result = shown;
}
