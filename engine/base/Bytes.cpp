/*
 * Reads and writes numbers, lengths and texts in a chosen byte order. All reading goes through
 * ReadBytes, which checks before it moves, so a read that is too long throws and leaves the
 * position alone. Writing appends to `bytes`.
 */
#include "engine/base/Bytes.h"

namespace engine {

ByteView ByteReader::ReadBytes(std::size_t count) {
    // Compared with what remains, because position + count could overflow.
    if (count > Remaining()) throw BytesEnded();
    ByteView part = bytes.subspan(position, count);
    position += count;
    return part;
}

void ByteReader::ReadNumber(void* value, std::size_t size) {
    ByteView part = ReadBytes(size);
    auto* target = static_cast<std::uint8_t*>(value);
    if (order == std::endian::native)
        std::copy(part.begin(), part.end(), target);
    else
        std::reverse_copy(part.begin(), part.end(), target);
}

std::uint32_t ByteReader::ReadLength() {
    std::uint32_t length = 0;
    // Five bytes of 7 bits cover 32 bits. 0xAC 0x02 is 44 + (2 << 7) = 300.
    for (int shift = 0; shift < 35; shift += 7) {
        auto part = Read<std::uint8_t>();
        length |= static_cast<std::uint32_t>(part & 0x7f) << shift;
        if (part < 0x80) return length;
    }
    throw std::runtime_error("a length has more than five bytes");
}

std::string ByteReader::ReadText() {
    return std::string(AsText(ReadBytes(ReadLength())));
}

void ByteReader::Seek(std::size_t newPosition) {
    // The very end is allowed; beyond it Remaining would wrap around.
    if (newPosition > bytes.size()) throw BytesEnded();
    position = newPosition;
}

void ByteWriter::WriteBytes(ByteView added) {
    bytes.insert(bytes.end(), added.begin(), added.end());
}

void ByteWriter::WriteNumber(const void* value, std::size_t size) {
    const auto* source = static_cast<const std::uint8_t*>(value);
    if (order == std::endian::native)
        bytes.insert(bytes.end(), source, source + size);
    else
        bytes.insert(bytes.end(), std::reverse_iterator(source + size), std::reverse_iterator(source));
}

void ByteWriter::WriteLength(std::uint32_t length) {
    // The high bit says that more follows, and the cast drops what later bytes carry: 300 becomes
    // 0xAC, then 2.
    for (; length >= 0x80; length >>= 7) bytes.push_back(static_cast<std::uint8_t>(length | 0x80));
    bytes.push_back(static_cast<std::uint8_t>(length));
}

void ByteWriter::WriteText(std::string_view text) {
    // Counts bytes, not characters, as ReadText expects.
    WriteLength(static_cast<std::uint32_t>(text.size()));
    WriteBytes(AsBytes(text));
}

} // namespace engine
