#include "engine/render/drawing/GpuData.h"

#include "engine/render/GraphicsCard.h"

#include <epoxy/gl.h>

namespace engine {

void GpuData::Upload(int textureUnit) {
    Buffer& buffer = buffers[number % buffers.size()];
    if (!buffer.name) {
        glGenBuffers(1, &buffer.name);
        glGenTextures(1, &buffer.texture);
    }
    glBindBuffer(GL_TEXTURE_BUFFER, buffer.name);
    bool isTooSmall = buffer.size < vectors.size() || buffer.size == 0;
    if (isTooSmall) buffer.size = std::max<std::size_t>(vectors.size() * 3 / 2, 4096);
    // New memory each time, so that drawings under way keep theirs. A processor has to clear it first, which
    // takes milliseconds now and then, and never has more pictures under way than there are buffers.
    if (isTooSmall || !GraphicsCard::Get().isProcessor)
        glBufferData(GL_TEXTURE_BUFFER, GLsizeiptr(buffer.size * sizeof(Vector4)), nullptr, GL_STREAM_DRAW);
    glBufferSubData(GL_TEXTURE_BUFFER, 0, GLsizeiptr(vectors.size() * sizeof(Vector4)), vectors.data());
    glActiveTexture(GLenum(GL_TEXTURE0 + textureUnit));
    glBindTexture(GL_TEXTURE_BUFFER, buffer.texture);
    glTexBuffer(GL_TEXTURE_BUFFER, GL_RGBA32F, buffer.name);
}

} // namespace engine
