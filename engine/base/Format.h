#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/Culture.h"

namespace engine {

// A pattern that cannot be filled: a lone brace, an unknown form or an argument too few.
class FormatError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

namespace custom {

// Only the functions beside the value's own type count.
void ToText() = delete;

template <class T>
concept HasForms = requires(const T& value, Culture culture, std::string_view form) {
    { ToText(culture, value, form) } -> std::convertible_to<std::string>;
};

template <class T>
concept HasText = requires(const T& value) {
    { ToText(value) } -> std::convertible_to<std::string>;
};

template <class T>
std::string Write(const void* value, Culture culture, std::string_view form) {
    const T& typed = *static_cast<const T*>(value);
    if constexpr (HasForms<T>) {
        return ToText(culture, typed, form);
    } else {
        return ToText(typed);
    }
}

} // namespace custom

// One value for Format, looked at and not copied: it must outlive the call.
// Numbers, truth values and texts go in by themselves. Any other type needs, in its own namespace, a
// function ToText(value), or ToText(culture, value, form) to see what stands behind the colon.
class FormatArgument {
public:
    template <class T>
    FormatArgument(const T& value) {
        if constexpr (std::same_as<T, bool>) {
            kind = Kind::Text;
            text = value ? "True" : "False";
        } else if constexpr (std::same_as<T, char>) {
            kind = Kind::Text;
            text = std::string_view(&value, 1);
        } else if constexpr (std::same_as<T, char32_t>) {
            kind = Kind::CodePoint;
            integer = value;
        } else if constexpr (std::integral<T>) {
            kind = std::signed_integral<T> ? Kind::Signed : Kind::Unsigned;
            size = sizeof(T);
            integer = static_cast<std::uint64_t>(value);
        } else if constexpr (std::same_as<T, float>) {
            kind = Kind::Float;
            real = value;
        } else if constexpr (std::floating_point<T>) {
            kind = Kind::Double;
            real = static_cast<double>(value);
        } else if constexpr (std::convertible_to<const T&, const char*>) {
            kind = Kind::Text;
            const char* start = value;
            text = start ? std::string_view(start) : std::string_view();
        } else if constexpr (std::convertible_to<const T&, std::string_view>) {
            kind = Kind::Text;
            text = value;
        } else {
            static_assert(custom::HasForms<T> || custom::HasText<T>,
                          "Format needs a function ToText(value) in the namespace of this type");
            kind = Kind::Custom;
            object = {&value, &custom::Write<T>};
        }
    }

    // Appends the value in the given form, empty for the usual one.
    void Write(std::string& target, Culture culture, std::string_view form) const;

private:
    enum class Kind : std::uint8_t { Signed, Unsigned, Float, Double, CodePoint, Text, Custom };
    struct Object {
        const void* value;
        std::string (*write)(const void*, Culture, std::string_view);
    };

    Kind kind;
    std::uint8_t size = 0; // bytes of an integer
    union {
        std::uint64_t integer;
        double real;
        std::string_view text;
        Object object;
    };
};

// Appends the pattern with its places filled, for values whose number is known only while running.
void FormatTo(std::string& target, Culture culture, std::string_view pattern,
              std::span<const FormatArgument> arguments);

// Fills the places of a pattern: {index[,width][:form]}; {{ and }} stand for braces. A negative width
// keeps the value left. Forms of numbers: G, D, F, N and X with a count of digits, or a picture of 0, #
// and the point. Halves round away from zero. Throws FormatError.
template <class... Args>
std::string Format(Culture culture, std::string_view pattern, const Args&... values) {
    std::string text;
    if constexpr (sizeof...(Args) == 0) {
        FormatTo(text, culture, pattern, {});
    } else {
        const FormatArgument arguments[] = {FormatArgument(values)...};
        FormatTo(text, culture, pattern, arguments);
    }
    return text;
}

template <class... Args>
std::string Format(std::string_view pattern, const Args&... values) {
    return Format(Culture::Invariant(), pattern, values...);
}

} // namespace engine
