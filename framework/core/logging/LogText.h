#pragma once

#include "engine/base/Format.h"
#include "engine/reflect/Generic.h"
#include "engine/reflect/Value.h"

#include <optional>
#include <source_location>

namespace Nembrio {

namespace internal {

template <class T>
concept HasOwnText = std::is_arithmetic_v<T> || std::convertible_to<const T&, std::string_view> ||
    std::convertible_to<const T&, const char*> || engine::custom::HasForms<T> || engine::custom::HasText<T>;

template <class T>
constexpr bool isOptional = false;
template <class T>
constexpr bool isOptional<std::optional<T>> = true;

// Gives a text to values that engine::Format does not know.
template <class T>
struct Worded {
    const T& value;
};

} // namespace internal

// Wraps what needs it, so that engine::Format takes any value: no value is written as nothing, an object as
// the name of its class, an enumeration by its name.
template <class T>
decltype(auto) InWords(const T& value) {
    if constexpr (internal::HasOwnText<T>) {
        return (value);
    } else {
        return internal::Worded<T>{value};
    }
}

namespace internal {

template <class T>
std::string ToText(const Worded<T>& worded) {
    if constexpr (std::invocable<const T&>) {
        return std::string(worded.value());
    } else if constexpr (std::is_base_of_v<std::exception, T>) {
        return worded.value.what();
    } else if constexpr (isOptional<T>) {
        return worded.value ? engine::Format("{0}", InWords(*worded.value)) : "";
    } else {
        return engine::TextOfValue(engine::ClassOf<T>(), &worded.value);
    }
}

} // namespace internal

// Makes the text of a message when somebody wants it. It looks at what the caller holds.
class TextMaker {
public:
    template <class F>
    explicit TextMaker(const F& make)
        : maker(&make),
          call([](const void* maker) { return std::string((*static_cast<const F*>(maker))()); }) {}
    std::string operator()() const { return call(maker); }

private:
    const void* maker;
    std::string (*call)(const void*);
};

// A message as Log takes it: a text, any other value, or a function that makes the text. Brings the place of
// the call along.
class LogText {
public:
    template <class T>
    requires(!std::same_as<T, LogText>)
        LogText(const T& value, std::source_location place = std::source_location::current())
        : place(place), value(&value), make([](const void* value) {
              return engine::Format("{0}", InWords(*static_cast<const T*>(value)));
          }) {}
    std::string operator()() const { return make(value); }

    std::source_location place;

private:
    const void* value;
    std::string (*make)(const void*);
};

// A pattern for engine::Format together with the place of the call.
struct LogFormat {
    template <std::convertible_to<std::string_view> T>
    LogFormat(const T& pattern, std::source_location place = std::source_location::current())
        : pattern(pattern), place(place) {}

    std::string_view pattern;
    std::source_location place;
};

} // namespace Nembrio
