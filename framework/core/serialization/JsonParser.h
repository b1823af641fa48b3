#pragma once

#include "framework/core/config/PropertyTree.h"

namespace Nembrio::Serialization {

// Reads the first object or array of a text into a tree. It lets some things pass that strict JSON refuses:
// spare commas in objects, the wrong kind of closing bracket, words without quotes.
class JsonParser {
public:
    enum class DuplicateKeys {
        ProgrammingError, // see Exceptions; where these are only reported, the first value stays
        InvalidFormat,
        FirstStays, // without a word
    };

    // Empty text gives an empty tree. Throws InvalidJsonFormatException.
    static engine::Ref<PropertyTree> Parse(std::string_view text,
                                           DuplicateKeys duplicates = DuplicateKeys::ProgrammingError);

private:
    JsonParser(std::string_view text, DuplicateKeys duplicates) : text(text), duplicates(duplicates) {}

    engine::Ref<PropertyTree> ReadTree();
    void ReadMembers(PropertyTree& tree);
    void ReadItems(PropertyTree& tree);
    void ReadValue(PropertyTree& tree, const std::string& key);
    engine::Ref<PropertyTree::Property> ReadWord();
    std::string ReadQuoted();
    void ReadEscape(std::string& read);
    char16_t ReadCodeUnit();
    void SkipToDelimiter();

    std::size_t BlankLength() const; // 0 when none stands here
    void SkipBlanks();
    char Peek(); // the next character that is no blank

    [[noreturn]] void Fail(std::string_view what) const;
    [[noreturn]] void FailOnCharacter() const;

    std::string_view text;
    DuplicateKeys duplicates;
    std::size_t position = 0; // in bytes
    int depth = 0;
};

} // namespace Nembrio::Serialization
