#include "engine/render/drawing/GpuData.h"

#include <epoxy/gl.h>

namespace engine {

void GpuData::Upload(int textureUnit) {
    if (!buffer) {
        glGenBuffers(1, &buffer);
        glGenTextures(1, &texture);
    }
    glBindBuffer(GL_TEXTURE_BUFFER, buffer);
    if (size < vectors.size() || size == 0) size = std::max<std::size_t>(vectors.size() * 3 / 2, 4096);
    // New memory each time, so that drawings under way keep theirs.
    glBufferData(GL_TEXTURE_BUFFER, GLsizeiptr(size * sizeof(Vector4)), nullptr, GL_STREAM_DRAW);
    glBufferSubData(GL_TEXTURE_BUFFER, 0, GLsizeiptr(vectors.size() * sizeof(Vector4)), vectors.data());
    glActiveTexture(GLenum(GL_TEXTURE0 + textureUnit));
    glBindTexture(GL_TEXTURE_BUFFER, texture);
    glTexBuffer(GL_TEXTURE_BUFFER, GL_RGBA32F, buffer);
}

} // namespace engine
