/*
 * Sets the OpenGL state that a look asks for and issues the draws, counting them in calls. Begin
 * sets what holds for a whole picture and the two switches that later methods read, and SetFrame
 * uploads the block of values common to all programs. Use makes a look's program current; the
 * draws then add culling, first texel and vertex array for themselves. A look whose program or
 * textures aren't ready is skipped whole, so nothing is drawn half textured.
 */
#include "engine/render/drawing/Painter.h"

#include "engine/render/drawing/GpuMeshes.h"
#include "engine/render/drawing/GpuTextures.h"

#include <epoxy/gl.h>

namespace engine {
namespace {

bool mustShow = false;
bool isInverted = false;
std::uint32_t frameBuffer = 0;
std::uint32_t emptyArray = 0;

} // namespace

void Painter::Begin(bool allMustShow, bool invertsCulling) {
    mustShow = allMustShow;
    isInverted = invertsCulling;
    if (!emptyArray) glGenVertexArrays(1, &emptyArray);
    glEnable(GL_MULTISAMPLE);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glPolygonOffset(-1, -8);
}

void Painter::SetFrame(const FrameBlock& block) {
    ShaderPrograms::hasLamps = block.counts.x > 0;
    ShaderPrograms::hasShadows = block.counts.y > 0;
    if (!frameBuffer) glGenBuffers(1, &frameBuffer);
    glBindBuffer(GL_UNIFORM_BUFFER, frameBuffer);
    // New storage each time, so the driver needn't wait for draws that still read the old
    // contents.
    glBufferData(GL_UNIFORM_BUFFER, sizeof block, &block, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, frameBuffer);
}

void Painter::BindTexture(int unit, std::uint32_t name) {
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, name);
}

void Painter::SetBlending(Blending blending) {
    if (blending == Blending::None) {
        glDisable(GL_BLEND);
        return;
    }
    glEnable(GL_BLEND);
    // The picture's own alpha collects how much is covered, for pictures that others show.
    switch (blending) {
    case Blending::Add: glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ONE, GL_ONE); break;
    // Multiplying covers nothing new, so the alpha below stays as it is.
    case Blending::Multiply: glBlendFuncSeparate(GL_ZERO, GL_SRC_COLOR, GL_ZERO, GL_ONE); break;
    // Alpha of 0.5 over 0.5 collects 0.5 + 0.5 * (1 - 0.5) = 0.75.
    default: glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA); break;
    }
}

void Painter::SetDepthTest(bool on, int compare) {
    static constexpr GLenum comparisons[] = {GL_LEQUAL,  GL_NEVER,    GL_LESS,   GL_EQUAL, GL_LEQUAL,
                                             GL_GREATER, GL_NOTEQUAL, GL_GEQUAL, GL_ALWAYS};
    if (on)
        glEnable(GL_DEPTH_TEST);
    else
        glDisable(GL_DEPTH_TEST);
    // Entries 0 and 4 both mean less or equal. Other numbers are clamped into the table: 12
    // becomes 8, GL_ALWAYS.
    glDepthFunc(comparisons[std::clamp(compare, 0, 8)]);
}

void Painter::SetCulling(bool on, bool isMirrored) {
    if (on)
        glEnable(GL_CULL_FACE);
    else
        glDisable(GL_CULL_FACE);
    // Clockwise is the front by default. A mirrored object and an inverted picture each turn the
    // winding round, and both together cancel out.
    glFrontFace(isMirrored != isInverted ? GL_CCW : GL_CW);
}

// The textures are prepared before the program and the modes are touched, so one that gets no name
// leaves those as they were. Texture units may have been bound anew by then.
std::optional<ShaderProgram> Painter::Use(const Look& look, std::uint32_t variant) {
    if (!look.shader) return {};
    ShaderProgram program = ShaderPrograms::Get(*look.shader, look.bits | variant);
    if (!program.name) return {};
    for (int i = 0; i < look.shader->textureCount; i++) {
        Texture* texture = look.textures[i] ? look.textures[i].Get() : Texture::White().Get();
        std::uint32_t name = GpuTextures::Prepare(*texture, mustShow);
        if (!name) return {};
        BindTexture(i, name);
    }
    glUseProgram(program.name);
    bool isShadow = variant & ShaderVariant::ShadowMap;
    // The shadow variant goes without blending, whatever the look asks for.
    SetBlending(isShadow ? Blending::None : look.shader->blending);
    SetDepthTest(look.shader->testsDepth);
    glDepthMask(look.shader->writesDepth);
    if (look.shader->nearer)
        glEnable(GL_POLYGON_OFFSET_FILL);
    else
        glDisable(GL_POLYGON_OFFSET_FILL);
    SetCulling(!look.shader->bothSides, false);
    return program;
}

// Several submeshes of one mesh in one call; neighbours become one stretch.
void Painter::DrawJoined(const GpuMesh& mesh, std::span<const std::uint16_t> submeshes) {
    static std::vector<GLsizei> counts;
    static std::vector<const void*> starts;
    counts.clear();
    starts.clear();
    for (std::size_t i = 0; i < submeshes.size(); i++) {
        // The next entry of firstCorner ends this submesh, so there is one entry more than
        // submeshes. With entries 0, 30, 60, 90, 120 the submeshes 0, 1, 3 become two stretches:
        // 60 corners from 0, and 30 from 90, which is byte 360.
        std::uint32_t first = mesh.firstCorner[submeshes[i]];
        auto count = GLsizei(mesh.firstCorner[submeshes[i] + 1u] - first);
        triangles += count / 3;
        if (i > 0 && submeshes[i] == submeshes[i - 1] + 1) {
            counts.back() += count;
            continue;
        }
        counts.push_back(count);
        starts.push_back(reinterpret_cast<const void*>(first * sizeof(std::uint32_t)));
    }
    glMultiDrawElements(GL_TRIANGLES, counts.data(), GL_UNSIGNED_INT, starts.data(), GLsizei(counts.size()));
}

void Painter::Draw(const DrawCall& call, const DrawList& list, std::uint32_t variant, bool isDepthOnly) {
    if (!call.mesh) return;
    const GpuMesh* mesh = GpuMeshes::Prepare(*call.mesh, mustShow);
    if (!mesh || call.submesh + 1u >= mesh->firstCorner.size()) return;
    std::uint32_t first = mesh->firstCorner[call.submesh];
    std::uint32_t corners = mesh->firstCorner[call.submesh + 1u] - first;
    // A joined call draws the submeshes of its list, so its own may be empty.
    if (corners == 0 && call.joinedCount == 0) return;
    const Look& look = Looks::Get(call.look);
    auto program = Use(look, variant | (call.isSkinned ? ShaderVariant::Skinned : 0));
    if (!program) return;
    // Use has set the culling as if nothing were mirrored; this corrects it for the call.
    SetCulling(!look.shader->bothSides, call.isMirrored);
    glUniform1i(program->firstTexel, GLint(call.firstTexel));
    glBindVertexArray(mesh->vertexArray);
    auto draw = [&] {
        // Each joined submesh is drawn once; call.count matters only to the instanced draw below.
        if (call.joinedCount > 0)
            return DrawJoined(*mesh, std::span(list.joined).subspan(call.firstJoined, call.joinedCount));
        triangles += int(corners / 3 * call.count);
        glDrawElementsInstanced(GL_TRIANGLES, GLsizei(corners), GL_UNSIGNED_INT,
                                reinterpret_cast<const void*>(first * sizeof(std::uint32_t)),
                                GLsizei(call.count));
    };
    // Depth is written here even for a look that otherwise doesn't. The colour mask has to be put
    // back since Use doesn't set it; the depth mask is set by the next Use.
    if (isDepthOnly) {
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        glDepthMask(GL_TRUE);
    }
    draw();
    if (isDepthOnly) glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    calls++;
}

void Painter::Draw(const DrawList& list, std::uint32_t variant) {
    for (const DrawCall& call : list.calls) Draw(call, list, variant);
}

// The program must be current already, because glUniform1i writes to the current one. No vertex
// data is read, yet OpenGL's core profile demands a bound vertex array, hence the empty one.
void Painter::DrawQuads(const ShaderProgram& program, std::uint32_t firstTexel, std::uint32_t count) {
    SetCulling(false, false);
    glUniform1i(program.firstTexel, GLint(firstTexel));
    glBindVertexArray(emptyArray);
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, GLsizei(count));
    calls++;
}

void Painter::DrawOverAll(const Look& look, std::uint32_t firstTexel) {
    auto program = Use(look);
    if (!program) return;
    SetCulling(false, false);
    glUniform1i(program->firstTexel, GLint(firstTexel));
    glBindVertexArray(emptyArray);
    // The vertex program has to place the three corners itself, as emptyArray supplies none.
    glDrawArrays(GL_TRIANGLES, 0, 3);
    calls++;
}

} // namespace engine
