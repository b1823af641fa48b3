#pragma once

#include "engine/render/drawing/DrawList.h"
#include "engine/render/drawing/FrameBlock.h"
#include "engine/render/drawing/ShaderPrograms.h"

namespace engine {

struct GpuMesh;

// Puts looks and draw calls into OpenGL and leaves out what is set already.
class Painter {
public:
    // For a new picture: forgets what it knows of the state.
    static void Begin(bool allMustShow, bool invertsCulling);
    static void SetFrame(const FrameBlock& block);

    // Program, textures and ways of drawing; none when something is not on the graphics card yet.
    static std::optional<ShaderProgram> Use(const Look& look, std::uint32_t variant = 0);
    static void Draw(const DrawCall& call, const DrawList& list, std::uint32_t variant = 0,
                     bool isDepthOnly = false);
    static void Draw(const DrawList& list, std::uint32_t variant = 0);
    // A quad for each instance, whose corners the vertex program places.
    static void DrawQuads(const ShaderProgram& program, std::uint32_t firstTexel, std::uint32_t count);
    // One triangle over the whole picture.
    static void DrawOverAll(const Look& look, std::uint32_t firstTexel = 0);

    static void SetDepthTest(bool on, int compare = 0); // 0: what is nearer or equal shows
    static void BindTexture(int unit, std::uint32_t name);

    inline static int calls = 0;     // draw calls of this frame
    inline static int triangles = 0; // that they drew

private:
    static void DrawJoined(const GpuMesh& mesh, std::span<const std::uint16_t> submeshes);
    static void SetBlending(Blending blending);
    static void SetCulling(bool on, bool isMirrored);
};

} // namespace engine
