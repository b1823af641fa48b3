#pragma once

#include <string_view>

namespace Nembrio::UI {

// A preset for the four settings below it; Custom leaves them free.
enum class ContentType {
    Standard = 0,
    Autocorrected = 1,
    IntegerNumber = 2,
    DecimalNumber = 3,
    Alphanumeric = 4,
    Name = 5,
    EmailAddress = 6,
    Password = 7,
    Pin = 8,
    Custom = 9
};
enum class LineType { SingleLine = 0, MultiLineSubmit = 1, MultiLineNewline = 2 };
enum class InputType { Standard = 0, AutoCorrect = 1, Password = 2 };
enum class KeyboardType {
    Default = 0,
    ASCIICapable = 1,
    NumbersAndPunctuation = 2,
    NumberPad = 4,
    EmailAddress = 7
};
enum class CharacterValidation {
    None = 0,
    Integer = 1,
    Decimal = 2,
    Alphanumeric = 3,
    Name = 4,
    EmailAddress = 5
};

// What becomes of a character that is typed between two pieces of text; 0 when it may not stand there.
char32_t Validate(CharacterValidation validation, std::u32string_view before, std::u32string_view after,
                  char32_t character);

} // namespace Nembrio::UI
