#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

// Broken JSON text, with the place of the fault; both count from 1.
class JsonError : public std::runtime_error {
public:
    JsonError(const std::string& text, int line, int column);

    int line;
    int column;
};

enum class JsonKind { None, Bool, Integer, Number, Text, List, Object };

// A JSON text from outside or for a server, as a plain value. Reading a missing part gives a none,
// so answers can be asked without checks: JsonValue::Read(text)["user"]["age"].Integer(-1).
class JsonValue {
public:
    using Member = std::pair<std::string, JsonValue>;

    // The value of a whole text; throws JsonError.
    static JsonValue Read(std::string_view text);
    // Compact JSON; order, kinds and the written form of numbers are kept.
    std::string Write() const;

    JsonValue() = default;
    // In the .cpp, because g++ 12 warns falsely where these are inlined.
    JsonValue(const JsonValue&);
    JsonValue(JsonValue&&) noexcept;
    JsonValue& operator=(const JsonValue&);
    JsonValue& operator=(JsonValue&&) noexcept;
    ~JsonValue();
    JsonValue(std::nullptr_t) {}
    JsonValue(bool value) : value(value) {}
    JsonValue(int value) : value(std::int64_t{value}) {}
    JsonValue(std::int64_t value) : value(value) {}
    JsonValue(long long value) : value(std::int64_t{value}) {}
    JsonValue(double value);
    JsonValue(float value) : JsonValue(static_cast<double>(value)) {}
    JsonValue(std::string text) : value(std::move(text)) {}
    JsonValue(std::string_view text) : value(std::string(text)) {}
    JsonValue(const char* text) : value(std::string(text)) {}
    // An object with these members: JsonValue::Object({{"app", 7}, {"data", text}}).
    static JsonValue Object(std::vector<Member> members = {});
    static JsonValue List(std::vector<JsonValue> items = {});

    // A number as a text writes it; none when it is no number.
    static JsonValue FromWritten(std::string_view number);

    JsonKind Kind() const { return static_cast<JsonKind>(value.index()); }
    bool IsNone() const { return Kind() == JsonKind::None; }

    // Lists and objects. A temporary value hands out its parts as values, so that a loop over them is safe.
    std::size_t Size() const;
    const JsonValue& operator[](std::size_t index) const&;
    const JsonValue& operator[](std::string_view name) const&;
    JsonValue operator[](std::size_t index) && { return MoveOut(std::as_const(*this)[index]); }
    JsonValue operator[](std::string_view name) && { return MoveOut(std::as_const(*this)[name]); }
    const JsonValue& operator[](int index) const& { return (*this)[static_cast<std::size_t>(index)]; }
    const JsonValue& operator[](const char* name) const& { return (*this)[std::string_view(name)]; }
    JsonValue operator[](int index) && { return std::move(*this)[static_cast<std::size_t>(index)]; }
    JsonValue operator[](const char* name) && { return std::move(*this)[std::string_view(name)]; }
    bool Has(std::string_view name) const;
    // Empty unless it is a list.
    const std::vector<JsonValue>& Items() const&;
    std::vector<JsonValue> Items() && { return std::vector<JsonValue>(std::as_const(*this).Items()); }
    // In the order of the text; empty unless it is an object.
    const std::vector<Member>& Members() const&;
    std::vector<Member> Members() && { return std::vector<Member>(std::as_const(*this).Members()); }
    void Set(std::string_view name, JsonValue member); // makes an object of a none
    void Remove(std::string_view name);
    void Add(JsonValue item); // makes a list of a none

    // A text itself, a number as it was written, "True" or "False", nothing for none, JSON for the rest.
    std::string Text() const;
    // Also from a text that reads as one; otherwise the given default.
    double Number(double otherwise = 0) const;
    // The same, and the default also when the number has a fraction.
    std::int64_t Integer(std::int64_t otherwise = 0) const;
    bool Bool(bool otherwise = false) const;

    bool operator==(const JsonValue&) const = default;

private:
    static JsonValue MoveOut(const JsonValue& part);

    // A number that is no 64-bit integer keeps its written form, so nothing of it is lost.
    struct WrittenNumber {
        double number;
        std::string written;
        bool operator==(const WrittenNumber& other) const { return number == other.number; }
    };
    // In the order of JsonKind.
    std::variant<std::monostate, bool, std::int64_t, WrittenNumber, std::string, std::vector<JsonValue>,
                 std::vector<Member>>
        value;
};

} // namespace engine
