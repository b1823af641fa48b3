#pragma once

#include <concepts>
#include <cstddef>
#include <iterator>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Texts are UTF-8. std::string compares them by bytes; what it lacks is here.

constexpr char32_t ReplacementCharacter = 0xFFFD; // stands for bytes that are no UTF-8

// Reads the code point at a byte position and moves the position behind it.
char32_t NextCodePoint(std::string_view text, std::size_t& position);
void AppendCodePoint(std::string& text, char32_t codePoint);

// Lets a loop walk a text by code point: for (char32_t c : CodePoints(text)).
class CodePoints {
public:
    class Iterator {
    public:
        using value_type = char32_t;
        using difference_type = std::ptrdiff_t;
        using iterator_category = std::input_iterator_tag;

        Iterator() = default;
        Iterator(std::string_view text, std::size_t start) : text(text), position(start) { Read(); }
        char32_t operator*() const { return current; }
        Iterator& operator++() {
            position = next;
            Read();
            return *this;
        }
        Iterator operator++(int) {
            Iterator old = *this;
            ++*this;
            return old;
        }
        bool operator==(const Iterator& other) const { return position == other.position; }
        std::size_t Position() const { return position; } // in bytes

    private:
        void Read() {
            next = position;
            if (position < text.size()) current = NextCodePoint(text, next);
        }

        std::string_view text;
        std::size_t position = 0;
        std::size_t next = 0;
        char32_t current = 0;
    };

    explicit CodePoints(std::string_view text) : text(text) {}
    template <std::same_as<std::string> Temporary>
    explicit CodePoints(Temporary&&) = delete; // would be gone before the loop begins
    Iterator begin() const { return Iterator(text, 0); }
    Iterator end() const { return Iterator(text, text.size()); }

private:
    std::string_view text;
};

// Positions in 16-bit units, as text fields and saved texts count them. A position past the end means
// the end; a cut through a character of two units leaves ReplacementCharacter.
int Utf16Length(std::string_view text);
char16_t Utf16At(std::string_view text, int index);                            // 0 outside the text
std::string Utf16Slice(std::string_view text, int start, int count = -1);      // to the end by default
int Utf16IndexOf(std::string_view text, std::string_view part, int start = 0); // -1 when absent
std::size_t ByteIndex(std::string_view text, int utf16Index);

std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view text);

// The same as bytes, lowest first, without a byte-order mark. An odd last byte is ignored.
std::vector<std::byte> ToUtf16Bytes(std::string_view text);
std::string FromUtf16Bytes(const void* bytes, std::size_t size);

// By Unicode, the same on every machine. For the order that a reader expects see Culture::Compare.
bool IsWhiteSpace(char32_t codePoint);
bool IsLetter(char32_t codePoint);
bool IsDigit(char32_t codePoint);
bool IsUpper(char32_t codePoint);
bool IsLower(char32_t codePoint);
char32_t ToUpper(char32_t codePoint);
char32_t ToLower(char32_t codePoint);

int CompareIgnoringCase(std::string_view a, std::string_view b); // below, equal to or above 0
bool EqualsIgnoringCase(std::string_view a, std::string_view b);
// Byte position of the first match from start on, or std::string_view::npos.
std::size_t FindIgnoringCase(std::string_view text, std::string_view part, std::size_t start = 0);

std::string_view Trim(std::string_view text);
std::string_view TrimStart(std::string_view text);
std::string_view TrimEnd(std::string_view text);
bool IsBlank(std::string_view text); // empty or nothing but white space

bool Contains(std::string_view text, std::string_view part);
std::string Replace(std::string_view text, std::string_view old, std::string_view replacement);

enum class EmptyParts { Keep, Drop };
std::vector<std::string> Split(std::string_view text, std::string_view separator,
                               EmptyParts emptyParts = EmptyParts::Keep);
// Splits at each of several one-byte separators.
std::vector<std::string> SplitAtAny(std::string_view text, std::string_view separators,
                                    EmptyParts emptyParts = EmptyParts::Keep);

template <class Texts>
std::string Join(const Texts& texts, std::string_view separator) {
    std::string joined;
    bool first = true;
    for (const auto& text : texts) {
        if (!first) joined += separator;
        joined += text;
        first = false;
    }
    return joined;
}

} // namespace engine
