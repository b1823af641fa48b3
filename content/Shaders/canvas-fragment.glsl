// Colour and shape of a user interface element: its picture, the clip rectangle and the mask of its batch.
#include "frame.glsl"
uniform vec4 extra[4];
uniform sampler2D mask;
in vec3 canvasPosition;
in vec3 worldPosition;
in vec4 tint;
in vec2 uv;
flat in vec3 front;
out vec4 result;

vec4 CanvasColor(vec4 picture, vec4 color) {
    vec4 shown = (extra[2].w > 0.5 ? vec4(1, 1, 1, picture.a) : picture) * tint * color;
#ifdef CUT
    vec2 p = canvasPosition.xy;
    if (any(lessThan(p, extra[0].xy)) || any(greaterThan(p, extra[0].zw))) shown.a = 0.0;
    if (extra[1].w > 0.5) {
        vec2 at = vec2(dot(extra[1].xyz, vec3(p, 1)), dot(extra[2].xyz, vec3(p, 1)));
        bool isInside = all(greaterThanEqual(at, vec2(0))) && all(lessThanEqual(at, vec2(1)));
        shown.a *= isInside ? texture(mask, at).a : 0.0;
    }
#endif
    return shown;
}
