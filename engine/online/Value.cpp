/*
 * Keeps one piece of data, and measures and compares it. Each constructor hands its argument to
 * the variant, and the alternative that this picks is the kind. The size is found by visiting that
 * alternative, and goes down through lists and tables by calling itself for each Value in them.
 */
#include "engine/online/Value.h"

#include <functional>

namespace engine::online {

Value::Value() = default;
Value::Value(const Value&) = default;
Value::Value(Value&&) noexcept = default;
Value& Value::operator=(const Value&) = default;
Value& Value::operator=(Value&&) noexcept = default;
Value::~Value() = default;

Value::Value(bool value) : held(value) {}
Value::Value(std::uint8_t value) : held(value) {}
Value::Value(std::int32_t value) : held(value) {}
Value::Value(float value) : held(value) {}
Value::Value(std::string text) : held(std::move(text)) {}
Value::Value(std::string_view text) : held(std::string(text)) {}
// The pointer must not be null, as std::string reads up to the closing zero.
Value::Value(const char* text) : held(std::string(text)) {}
Value::Value(Vector2 value) : held(value) {}
Value::Value(Vector3 value) : held(value) {}
Value::Value(Quaternion value) : held(value) {}
Value::Value(Bytes bytes) : held(std::move(bytes)) {}
Value::Value(Ints numbers) : held(std::move(numbers)) {}
Value::Value(Texts texts) : held(std::move(texts)) {}
Value::Value(Values list) : held(std::move(list)) {}
Value::Value(Table table) : held(std::move(table)) {}
Value::Value(Custom record) : held(std::move(record)) {}

// Counts elements, not spare capacity: the text "abc" gives sizeof(Value) + 3, and Ints of three
// numbers sizeof(Value) + 12.
std::size_t Value::Footprint() const {
    auto sum = [](const auto& items, auto sizeOf) {
        std::size_t size = 0;
        for (const auto& item : items) size += sizeOf(item);
        return size;
    };
    auto contents = [&](const auto& content) -> std::size_t {
        using T = std::decay_t<decltype(content)>;
        if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, Bytes>) return content.size();
        if constexpr (std::is_same_v<T, Custom>) return content.bytes.size();
        if constexpr (std::is_same_v<T, Ints>) return content.size() * sizeof(std::int32_t);
        if constexpr (std::is_same_v<T, Texts>)
            return sum(content, [](const std::string& text) { return sizeof text + text.size(); });
        if constexpr (std::is_same_v<T, Values>) return sum(content, std::mem_fn(&Value::Footprint));
        if constexpr (std::is_same_v<T, Table>)
            return sum(content,
                       [](const auto& row) { return row.first.Footprint() + row.second.Footprint(); });
        return 0;
    };
    return sizeof *this + Visit(contents);
}

bool Value::operator==(const Value& other) const {
    // Kinds must match too, so the int 1 differs from the float 1. Tables with the same rows in
    // another order differ.
    return held == other.held;
}

const Value& ValueAt(const Values& values, std::size_t index) {
    // Static, so that the reference outlives the call. One into values holds only while that
    // vector is left unchanged.
    static const Value none;
    return index < values.size() ? values[index] : none;
}

} // namespace engine::online
