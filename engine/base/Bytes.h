#pragma once

#include <bit>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

using Bytes = std::vector<std::uint8_t>;
using ByteView = std::span<const std::uint8_t>;

// The bytes of a text, and bytes seen as text; both only look.
inline ByteView AsBytes(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
inline std::string_view AsText(ByteView bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// Thrown by ByteReader instead of reading past the end.
class BytesEnded : public std::runtime_error {
public:
    BytesEnded() : std::runtime_error("the data ends too early") {}
};

template <class T>
concept PlainNumber = std::is_arithmetic_v<T> && !std::is_same_v<T, bool>;

// Reads numbers, bytes and texts one after the other from bytes that it does not own.
class ByteReader {
public:
    explicit ByteReader(ByteView bytes, std::endian order = std::endian::little)
        : bytes(bytes), order(order) {}

    template <PlainNumber T>
    T Read() {
        T value;
        ReadNumber(&value, sizeof value);
        return value;
    }
    bool ReadBool() { return Read<std::uint8_t>() != 0; }
    ByteView ReadBytes(std::size_t count);
    // A length of 7 bits per byte, lowest first, as ReadText has it before its UTF-8 bytes.
    std::uint32_t ReadLength();
    std::string ReadText();

    void Skip(std::size_t count) { ReadBytes(count); }
    void Seek(std::size_t newPosition);
    std::size_t Position() const { return position; }
    std::size_t Remaining() const { return bytes.size() - position; }

private:
    void ReadNumber(void* value, std::size_t size);

    ByteView bytes;
    std::size_t position = 0;
    std::endian order;
};

// Writes numbers, bytes and texts one after the other; the counterpart of ByteReader.
class ByteWriter {
public:
    explicit ByteWriter(std::endian order = std::endian::little) : order(order) {}

    template <PlainNumber T>
    void Write(T value) {
        WriteNumber(&value, sizeof value);
    }
    void WriteBool(bool value) { bytes.push_back(value); }
    void WriteBytes(ByteView added);
    void WriteLength(std::uint32_t length);
    void WriteText(std::string_view text);

    Bytes bytes;

private:
    void WriteNumber(const void* value, std::size_t size);

    std::endian order;
};

} // namespace engine
