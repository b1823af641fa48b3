#include "engine/online/Value.h"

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

bool Value::operator==(const Value& other) const {
    return held == other.held;
}

const Value& ValueAt(const Values& values, std::size_t index) {
    static const Value none;
    return index < values.size() ? values[index] : none;
}

} // namespace engine::online
