/*
 * Reworks pictures in memory and turns them into PNG bytes. SpreadColors, Blur, Coarsen and Lay
 * change the pixel array in place, so their order counts: SpreadColors goes by alpha and belongs
 * after whatever still changes it. ToPng has stb encode the pixels and then slips the notes in as
 * text chunks, and WriteFile puts such bytes on disk.
 */
#include "tools/content/Picture.h"

#include <fstream>
#include <stb/stb_image_write.h>
#include <stdexcept>

namespace content {
namespace {

// Highest byte first, as PNG stores its numbers: 258 becomes 0, 0, 1, 2.
void AppendNumber(std::string& bytes, uint32_t value) {
    for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(value >> shift);
}

// The CRC-32 that PNG asks for, bit by bit from the lowest. Starting with all bits set and
// inverting the end result belong to it.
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
    // The length leaves out the four letters of the type: "wrap" with "clamp" makes a body of 14
    // bytes and a length of 10.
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
        // A round reads only what was known before it, so colour grows by one step a round, 8 in
        // all. Without the copy it would run along the scan within a single round.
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
            // Alpha stays 0, so the pixel gets a colour but remains clear.
            pixels[i] = {mean(0), mean(1), mean(2), 0};
            isKnown[i] = true;
        }
    }
}

void Picture::Blur(float radius) {
    // Radius 6 gives a reach of 3 and so means over 7 pixels; a radius below 1 changes nothing.
    int reach = static_cast<int>(radius / 2 + 0.5f);
    if (reach < 1) return;
    // Three running means in each direction come near to a bell curve. Clear pixels count without their
    // colour.
    std::vector<std::array<float, 4>> values(pixels.size()), means;
    for (std::size_t i = 0; i < pixels.size(); ++i) {
        float alpha = pixels[i].a;
        values[i] = {pixels[i].r * alpha, pixels[i].g * alpha, pixels[i].b * alpha, alpha};
    }
    // Serves rows and columns alike: nextLine is the step from line to line, next the step within
    // one. Beyond the ends the outermost pixel repeats.
    auto spread = [&](int lines, int length, int nextLine, int next) {
        means = values;
        for (int line = 0; line < lines; ++line) {
            auto at = [&](int i) {
                return static_cast<std::size_t>(line * nextLine + std::clamp(i, 0, length - 1) * next);
            };
            std::array<float, 4> sum{};
            for (int i = -reach; i <= reach; ++i) {
                for (std::size_t c = 0; c < 4; ++c) sum[c] += values[at(i)][c];
            }
            for (int i = 0; i < length; ++i) {
                for (std::size_t c = 0; c < 4; ++c) {
                    means[at(i)][c] = sum[c] / static_cast<float>(reach * 2 + 1);
                    // The window moves on by one pixel: one value enters, one leaves, so the cost
                    // does not grow with the reach. Results go into means because the old values
                    // are still needed for leaving.
                    sum[c] += values[at(i + reach + 1)][c] - values[at(i - reach)][c];
                }
            }
        }
        std::swap(values, means);
    };
    for (int round = 0; round < 3; ++round) {
        spread(height, width, width, 1);
        spread(width, height, 1, width);
    }
    for (std::size_t i = 0; i < pixels.size(); ++i) {
        const auto& [r, g, b, a] = values[i];
        auto whole = [&](float sum) {
            // The sums were weighted with alpha, so it is divided out again. Where almost none is
            // left, the colour becomes black instead of noise.
            return static_cast<uint8_t>(std::clamp(a > 0.5f ? sum / a + 0.5f : 0.0f, 0.0f, 255.0f));
        };
        pixels[i] = {whole(r), whole(g), whole(b), static_cast<uint8_t>(std::clamp(a + 0.5f, 0.0f, 255.0f))};
    }
}

void Picture::Coarsen(int side) {
    if (side < 2) return;
    // Counted from the lower left, where the coordinates begin.
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            int middleX = std::min(x / side * side + side / 2, width - 1);
            int middleY = std::min(y / side * side + side / 2, height - 1);
            // A middle is its own middle, even where the border cuts a square short, so it keeps
            // its colour and no copy is needed. With side 4, x = 5 takes from 6.
            if (x != middleX || y != middleY) At(x, height - 1 - y) = At(middleX, height - 1 - middleY);
        }
    }
}

void Picture::Lay(const Picture& above, int right, int down, float alpha) {
    for (int y = std::max(down, 0); y < std::min(height, height + down); ++y) {
        for (int x = std::max(right, 0); x < std::min(width, width + right); ++x) {
            engine::Color upper(above.At(x - right, y - down)), lower(At(x, y));
            // Half cover over a half clear pixel gives 0.5 + 0.5 * 0.5 = 0.75. Both colours are
            // weighted by their shares and divided by this sum, which may be 0 where nothing
            // covers.
            float cover = upper.a * alpha, sum = cover + lower.a * (1 - cover);
            if (cover <= 0) continue;
            At(x, y) = ((upper * cover + lower * (lower.a * (1 - cover))) * (1 / sum)).WithAlpha(sum).To32();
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
    // 8 bytes of signature and 25 of the header chunk, which PNG wants before any other chunk.
    return bytes.insert(33, notes);
}

void WriteFile(const std::filesystem::path& path, const std::string& bytes) {
    if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
    std::ofstream stream(path, std::ios::binary);
    stream << bytes;
    // Closing writes out what is still buffered, so the check below also sees a failure of the
    // last write.
    stream.close();
    if (!stream) throw std::runtime_error("cannot write " + path.string());
}

} // namespace content
