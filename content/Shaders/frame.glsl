// What every program knows about the picture; engine/render/drawing/FrameBlock.h says what each value means.
struct Lamp {
    vec4 place;
    vec4 color;
    vec4 way;
};
layout(std140) uniform Frame {
    mat4 viewProjection;
    mat4 toWorld;
    vec4 eye;
    vec4 ahead;
    vec4 picture;
    vec4 sunWay;
    vec4 sunColor;
    vec4 sunPlace;
    vec4 above;
    vec4 below;
    vec4 skyTop;
    vec4 skyMiddle;
    vec4 skyEdge;
    vec4 skySunSide;
    vec4 hazeEdge;
    vec4 hazeSunSide;
    vec4 fogRange;
    vec4 counts;
    vec4 shadowEnds;
    vec4 shadowTexels;
    vec4 shadowBias;
    mat4 shadowMatrices[4];
    Lamp lamps[8];
};

// Reckoned from the eye: far from the origin, what lies some millimetres before something else would sink into it.
vec4 InPicture(vec3 place) {
    return viewProjection * vec4(place - eye.xyz, 1);
}
