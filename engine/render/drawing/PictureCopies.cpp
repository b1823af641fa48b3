#include "engine/render/drawing/PictureCopies.h"

#include "engine/render/drawing/ShaderPrograms.h"

#include <epoxy/gl.h>

namespace engine {

void PictureCopies::TakeColor(const DrawTarget& target) {
    glActiveTexture(GL_TEXTURE0 + TextureUnit::Behind);
    Take(color, target, false);
}

void PictureCopies::TakeDepth(const DrawTarget& target) {
    glActiveTexture(GL_TEXTURE0 + TextureUnit::Depth);
    Take(depth, target, true);
}

void PictureCopies::Take(Copy& copy, const DrawTarget& target, bool isDepth) {
    if (!copy.texture) glGenTextures(1, &copy.texture);
    glBindTexture(GL_TEXTURE_2D, copy.texture);
    if (copy.width != target.width || copy.height != target.height) {
        copy.width = target.width;
        copy.height = target.height;
        glTexImage2D(GL_TEXTURE_2D, 0, isDepth ? GL_DEPTH_COMPONENT24 : GL_RGBA8, copy.width, copy.height, 0,
                     isDepth ? GL_DEPTH_COMPONENT : GL_RGBA, isDepth ? GL_UNSIGNED_INT : GL_UNSIGNED_BYTE,
                     nullptr);
        for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
        for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glTexParameteri(GL_TEXTURE_2D, filter, isDepth ? GL_NEAREST : GL_LINEAR);
    }
    if (target.samples <= 1) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, target.frameBuffer);
        glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, target.width, target.height);
        return;
    }
    if (!copy.frameBuffer) glGenFramebuffers(1, &copy.frameBuffer);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target.frameBuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copy.frameBuffer);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, isDepth ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0,
                           GL_TEXTURE_2D, copy.texture, 0);
    glBlitFramebuffer(0, 0, target.width, target.height, 0, 0, target.width, target.height,
                      isDepth ? GL_DEPTH_BUFFER_BIT : GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, target.frameBuffer);
}

} // namespace engine
