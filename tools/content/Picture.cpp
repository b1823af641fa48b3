#include "tools/content/Picture.h"

#include <fstream>
#include <stb/stb_image_write.h>
#include <stdexcept>

namespace content {
namespace {

void AppendNumber(std::string& bytes, uint32_t value) {
    for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(value >> shift);
}

uint32_t Checksum(const std::string& bytes) {
    uint32_t sum = 0xFFFFFFFF;
    for (char byte : bytes) {
        sum ^= static_cast<uint8_t>(byte);
        for (int bit = 0; bit < 8; bit++) sum = sum >> 1 ^ (sum & 1 ? 0xEDB88320 : 0);
    }
    return ~sum;
}

// A part of a PNG file that holds a keyword and its text.
std::string TextChunk(const std::string& keyword, const std::string& text) {
    std::string body = "tEXt" + keyword + '\0' + text;
    std::string chunk;
    AppendNumber(chunk, static_cast<uint32_t>(body.size() - 4));
    chunk += body;
    AppendNumber(chunk, Checksum(body));
    return chunk;
}

} // namespace

void Picture::SpreadColors() {
    std::vector<bool> isKnown(pixels.size());
    for (size_t i = 0; i < pixels.size(); i++) isKnown[i] = pixels[i].a > 0;
    for (int round = 0; round < 8; round++) {
        std::vector<bool> wasKnown = isKnown;
        for (int i = 0; i < width * height; i++) {
            if (wasKnown[i]) continue;
            int sum[3] = {};
            int count = 0;
            for (auto [dx, dy] : {std::pair(-1, 0), std::pair(1, 0), std::pair(0, -1), std::pair(0, 1)}) {
                int x = i % width + dx;
                int y = i / width + dy;
                if (x < 0 || y < 0 || x >= width || y >= height || !wasKnown[y * width + x]) continue;
                const engine::Color32& near = At(x, y);
                sum[0] += near.r;
                sum[1] += near.g;
                sum[2] += near.b;
                count++;
            }
            if (count == 0) continue;
            auto mean = [&](int channel) { return static_cast<uint8_t>(sum[channel] / count); };
            pixels[i] = {mean(0), mean(1), mean(2), 0};
            isKnown[i] = true;
        }
    }
}

std::string Picture::ToPng() const {
    std::string bytes;
    auto append = [](void* target, void* data, int size) {
        static_cast<std::string*>(target)->append(static_cast<const char*>(data), static_cast<size_t>(size));
    };
    stbi_write_png_to_func(append, &bytes, width, height, 4, pixels.data(), width * 4);
    // Signature and header come first, 33 bytes in all.
    std::string notes;
    for (const auto& [keyword, text] : uses) notes += TextChunk(keyword, text);
    return bytes.insert(33, notes);
}

void WriteFile(const std::filesystem::path& path, const std::string& bytes) {
    if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
    std::ofstream stream(path, std::ios::binary);
    stream << bytes;
    stream.close();
    if (!stream) throw std::runtime_error("cannot write " + path.string());
}

} // namespace content
