// On the lowest level nothing changes within a face: there are no lamps, no shadow maps, and most things have no
// picture. Their corners are lit in place of their pixels, which costs a processor far less. Shaders that can do it
// include this first, and corner-vertex.glsl as their vertex program.
#if defined(PLAIN_LIGHT) && defined(NO_PICTURE) && !defined(SNOW_FEATURE)
#define CORNER_LIGHT
#endif
