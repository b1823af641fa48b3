#include "tools/content/Picture.h"

#include <fstream>
#include <stb/stb_image_write.h>
#include <stdexcept>

namespace content {

std::string Picture::ToPng() const {
    std::string bytes;
    auto append = [](void* target, void* data, int size) {
        static_cast<std::string*>(target)->append(static_cast<const char*>(data), static_cast<size_t>(size));
    };
    stbi_write_png_to_func(append, &bytes, width, height, 4, pixels.data(), width * 4);
    return bytes;
}

void WriteFile(const std::filesystem::path& path, const std::string& bytes) {
    if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
    std::ofstream stream(path, std::ios::binary);
    stream << bytes;
    stream.close();
    if (!stream) throw std::runtime_error("cannot write " + path.string());
}

} // namespace content
