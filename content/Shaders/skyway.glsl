// The vertex program of what covers the whole sky: a triangle over all the picture, as far away as can be.
uniform int firstTexel;
out vec3 way;
void PlaceSky() {
    vec2 corner = vec2((gl_VertexID & 1) * 4 - 1, (gl_VertexID & 2) * 2 - 1);
    gl_Position = vec4(corner, 1, 1);
    vec4 far = toWorld * vec4(corner, 1, 1);
    vec4 near = toWorld * vec4(corner, -1, 1);
    way = far.xyz / far.w - near.xyz / near.w;
}
