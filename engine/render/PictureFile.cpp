/*
 * Turns PNG and JPEG bytes into textures, and textures back into such bytes, with stb doing the
 * coding. Reading compares the size in the header with the limit, then tests how far packed PNG
 * data unfolds, and only then decodes; texts inside the file may afterwards set wrap and filter.
 * Textures keep their rows from the bottom up while the files begin at the top, so rows are turned
 * over both when reading and when writing.
 */
#include "engine/render/PictureFile.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/WorkerPool.h"
#include "engine/render/Sprite.h"
#include "engine/render/files/PictureExtras.h"
#include "engine/render/files/PictureTexts.h"

#include <stb/stb_image.h>
#include <stb/stb_image_write.h>

namespace engine {
namespace {

// The value of E with this name, found through the reflected description of the enumeration; none
// for an unknown name, so that callers can keep what they have.
template <class E>
std::optional<E> Member(const std::string& name) {
    const EnumerationMember* member = ClassOf<E>().FindMember(name);
    return member ? std::optional(E(member->value)) : std::nullopt;
}

// Works in place, swapping rows from both ends: of 5 rows, 0 and 4 change places, then 1 and 3,
// and row 2 stays.
void FlipRows(std::vector<Color32>& pixels, int width, int height) {
    for (int row = 0; row < height / 2; row++) {
        auto upper = pixels.begin() + std::size_t(row) * width;
        std::swap_ranges(upper, upper + width, pixels.begin() + std::size_t(height - 1 - row) * width);
    }
}

// The writers of stb may hand over a file in many pieces, so each call adds to the end of the
// Bytes behind the first pointer.
void Append(void* bytes, void* data, int size) {
    auto* from = static_cast<const std::uint8_t*>(data);
    static_cast<Bytes*>(bytes)->insert(static_cast<Bytes*>(bytes)->end(), from, from + size);
}

// Both formats begin at the top.
std::vector<Color32> FromTheTop(const Texture& picture) {
    std::vector<Color32> pixels(picture.Pixels().begin(), picture.Pixels().end());
    FlipRows(pixels, picture.Width(), picture.Height());
    return pixels;
}

// The chunks of a PNG file by kind and data, as far as they are whole.
void VisitChunks(ByteView png, const std::function<void(std::string_view, std::string_view)>& visit) {
    try {
        ByteReader reader(png, std::endian::big);
        reader.Skip(8);
        // A chunk takes at least 12 bytes: 4 for the length, 4 for the kind and 4 for the checksum
        // after the data, which may be empty.
        while (reader.Remaining() >= 12) {
            auto length = reader.Read<std::uint32_t>();
            std::string_view kind = AsText(reader.ReadBytes(4));
            // Data that is cut short throws before the visit. The views point into the bytes of
            // the file, so a visitor has to copy what it wants to keep longer than those.
            visit(kind, AsText(reader.ReadBytes(length)));
            reader.Skip(4);
        }
    } catch (const BytesEnded&) {
        // Pixels are missing then; their reader tells.
    }
}

// The decoder unfolds all packed data of a PNG file, however few pixels the file claims to have.
bool UnfoldsTooFar(ByteView file, std::int64_t pixels, std::int64_t maxPixels) {
    constexpr std::int64_t bytesPerPixel = 9; // four parts of 16 bits, and the first byte of a row
    constexpr std::int64_t bestPacking = 1032;
    if (!AsText(file).starts_with("\x89PNG")) return false;
    // Even at the best packing a small file cannot pass the limit, so it skips the costly trial:
    // with the default of 67108864 pixels this holds up to 585251 bytes.
    if (std::ssize(file) * bestPacking / bytesPerPixel <= maxPixels) return false;
    std::string packed;
    VisitChunks(file, [&](std::string_view kind, std::string_view data) {
        // The IDAT chunks are pieces of one packed stream, which can be unfolded only when they
        // are joined in their order.
        if (kind == "IDAT") packed += data;
    });
    // Room for what the claimed size can need: 100 x 100 pixels give 91024 bytes. The decoder
    // returns a negative number when the data does not fit, but also when it is damaged, so both
    // end as "too far".
    int room = int(std::min<std::int64_t>(pixels * bytesPerPixel + 1024, std::numeric_limits<int>::max()));
    auto unfolded = std::make_unique_for_overwrite<char[]>(std::size_t(room));
    return stbi_zlib_decode_buffer(unfolded.get(), room, packed.data(), int(packed.size())) < 0;
}

// None when the data is damaged.
std::vector<Color32> Decode(ByteView file) {
    int width = 0, height = 0, parts = 0;
    int size = int(std::min<std::size_t>(file.size(), std::numeric_limits<int>::max()));
    // The 4 asks for four parts per pixel whatever the file holds, which lets the bytes be read as
    // Color32 below; "parts" receives the file's own count and is not used.
    stbi_uc* decoded = stbi_load_from_memory(file.data(), size, &width, &height, &parts, 4);
    std::unique_ptr<stbi_uc, void (*)(void*)> owner(decoded, stbi_image_free);
    std::vector<Color32> pixels;
    if (!decoded) return pixels;
    auto* rows = reinterpret_cast<const Color32*>(decoded); // from the top
    pixels.reserve(std::size_t(width) * height);
    for (int row = height - 1; row >= 0; row--) {
        const Color32* from = rows + std::size_t(row) * width;
        pixels.insert(pixels.end(), from, from + width);
    }
    return pixels;
}

} // namespace

std::map<std::string, std::string> ReadPictureTexts(ByteView png) {
    std::map<std::string, std::string> texts;
    VisitChunks(png, [&](std::string_view kind, std::string_view data) {
        // The key ends at the first zero byte and the text follows it. A chunk without that byte
        // is passed over, and of two with the same key emplace keeps the first.
        std::size_t end = kind == "tEXt" ? data.find('\0') : data.npos;
        if (end != data.npos) texts.emplace(data.substr(0, end), data.substr(end + 1));
    });
    return texts;
}

Ref<Texture> ReadPictureNow(ByteView file, PictureOptions options) {
    int width = 0, height = 0, parts = 0;
    auto* data = file.data();
    int size = int(std::min<std::size_t>(file.size(), std::numeric_limits<int>::max()));
    bool isPicture = stbi_info_from_memory(data, size, &width, &height, &parts) != 0;
    // Widened before multiplying, since 65536 x 65536 would already overflow an int. The cheap
    // comparison then stands before the trial unfolding.
    std::int64_t count = std::int64_t(width) * height;
    if (!isPicture || count > options.maxPixels || UnfoldsTooFar(file, count, options.maxPixels))
        return nullptr;
    std::vector<Color32> pixels;
    if (options.pixels) pixels = Decode(file);
    if (options.pixels && pixels.empty()) return nullptr;
    auto picture = Make<Texture>(width, height, std::move(pixels));
    if (!options.mipmaps) picture->SetFilter(TextureFilter::Linear);
    // The texts come after the options, so a filter named in the file replaces the Linear set for
    // pictures without mipmaps.
    for (const auto& [key, text] : ReadPictureTexts(file)) {
        if (key == pictureextras::Wrap) picture->SetWrap(Member<TextureWrap>(text).value_or(picture->Wrap()));
        if (key == pictureextras::Filter)
            picture->SetFilter(Member<TextureFilter>(text).value_or(picture->Filter()));
    }
    return picture;
}

Answer<Ref<Texture>> ReadPicture(Bytes file, PictureOptions options) {
    Answer<Ref<Texture>> answer;
    // The bytes move into the task, which owns them until the worker is done, so the caller need
    // not keep them.
    RunOnPool([answer, options, file = std::move(file)] {
        if (Ref<Texture> picture = ReadPictureNow(file, options)) {
            answer.Give(picture);
        } else {
            answer.Fail("the data is no PNG or JPEG picture, or a too large one");
        }
    });
    return answer;
}

Bytes WritePng(const Texture& picture) {
    Bytes bytes;
    if (picture.Pixels().empty()) return bytes;
    std::vector<Color32> pixels = FromTheTop(picture);
    stbi_write_png_to_func(Append, &bytes, picture.Width(), picture.Height(), 4, pixels.data(),
                           picture.Width() * 4);
    return bytes;
}

Bytes WriteJpeg(const Texture& picture, int quality) {
    Bytes bytes;
    if (picture.Pixels().empty()) return bytes;
    std::vector<Color32> pixels = FromTheTop(picture);
    // JPEG has no alpha, so the fourth part of each pixel is ignored here.
    stbi_write_jpg_to_func(Append, &bytes, picture.Width(), picture.Height(), 4, pixels.data(),
                           std::clamp(quality, 1, 100));
    return bytes;
}

} // namespace engine
