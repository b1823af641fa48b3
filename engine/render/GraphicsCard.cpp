/*
 * Asks the OpenGL driver once what card it runs on. Until the window is open callers get an empty
 * answer, which is not kept as the final one.
 */
#include "engine/render/GraphicsCard.h"

#include "engine/render/Screen.h"

#include <epoxy/gl.h>

namespace engine {
namespace {

std::string Text(GLenum what) {
    auto* text = reinterpret_cast<const char*>(glGetString(what));
    // glGetString gives null on failure, from which no string may be made.
    return text ? text : "";
}

int Memory() {
    // The ATI query writes four numbers, the first being the free total, while the NVX one writes
    // a single number.
    GLint kilobytes[4] = {};
    if (epoxy_has_gl_extension("GL_NVX_gpu_memory_info"))
        glGetIntegerv(GL_GPU_MEMORY_INFO_DEDICATED_VIDMEM_NVX, kilobytes);
    else if (epoxy_has_gl_extension("GL_ATI_meminfo"))
        glGetIntegerv(GL_TEXTURE_FREE_MEMORY_ATI, kilobytes);
    return kilobytes[0] / 1024;
}

GraphicsCard Ask() {
    GraphicsCard card;
    card.name = Text(GL_RENDERER);
    card.maker = Text(GL_VENDOR);
    card.interface = "OpenGL " + Text(GL_VERSION).substr(0, 3);
    card.memory = Memory();
    card.hasShadows = true; // OpenGL 3.3 always has them
    for (const char* sign : {"llvmpipe", "softpipe", "SWR", "Software"}) {
        if (card.name.find(sign) != card.name.npos) card.isProcessor = true;
    }
    return card;
}

} // namespace

const GraphicsCard& GraphicsCard::Get() {
    static const GraphicsCard none;
    if (!Screen::IsOpen()) return none;
    static const GraphicsCard card = Ask();
    return card;
}

} // namespace engine
