/*
 * Decides from the text on both sides of the caret whether a typed character may be inserted, and
 * in which form. Validate joins the two sides in a Gap and picks the rule: those for numbers,
 * plain letters and digits, and e-mail addresses accept or refuse, while the one for names may
 * also change a letter's case. Each character is judged as it comes, so a text can be accepted
 * while still incomplete, such as a lone minus.
 */
#include "framework/ui/controls/InputRules.h"

#include "engine/base/Text.h"
#include "engine/reflect/Describe.h"

namespace Nembrio::UI {

using namespace engine;

namespace {

constexpr std::u32string_view EmailSpecialCharacters = U"!#$%&'*+-/=?^_`{|}~";

// The text around the caret.
struct Gap {
    std::u32string_view before;
    std::u32string_view after;

    // The start of the text counts as following a space, so InName capitalizes the first letter
    // and refuses a leading space or apostrophe.
    char32_t Previous() const { return before.empty() ? ' ' : before.back(); }
    // No rule tests for a line break, so at the end of the text it matches nothing.
    char32_t Next() const { return after.empty() ? '\n' : after.front(); }
    bool Has(char32_t c) const { return before.find(c) != before.npos || after.find(c) != after.npos; }
};

bool IsPlainDigit(char32_t c) {
    return c >= '0' && c <= '9';
}

bool IsPlainLetterOrDigit(char32_t c) {
    return IsPlainDigit(c) || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
}

bool FitsNumber(const Gap& gap, char32_t c, bool mayHavePoint) {
    // Nothing goes in front of a leading minus: before "-5", both 3 and another minus are refused.
    if (gap.before.empty() && gap.Next() == '-') return false;
    if (c == '-') return gap.before.empty();
    if (c == '.') return mayHavePoint && !gap.Has('.');
    return IsPlainDigit(c);
}

bool FitsEmailAddress(const Gap& gap, char32_t c) {
    if (c == '@') return !gap.Has('@');
    // Both neighbours count, since the caret may stand in the middle: in "a.b" a point is refused
    // on either side of the existing one.
    if (c == '.') return gap.Previous() != '.' && gap.Next() != '.';
    return IsPlainLetterOrDigit(c) || EmailSpecialCharacters.find(c) != EmailSpecialCharacters.npos;
}

char32_t InName(const Gap& gap, char32_t c) {
    auto partsWords = [](char32_t neighbour) { return neighbour == ' ' || neighbour == '\''; };
    // Upper case begins a word, a letter after an apostrophe stays as typed, and others become
    // lower case: typing "o'BRIEN" gives "O'Brien".
    if (IsLetter(c)) return gap.Previous() == ' ' ? ToUpper(c) : gap.Previous() == '\'' ? c : ToLower(c);
    if (partsWords(gap.Previous())) return 0;
    if (c == ' ') return partsWords(gap.Next()) ? 0 : c;
    // One apostrophe is allowed in the whole text, not one for each word.
    return c == '\'' && !gap.Has('\'') ? c : 0;
}

} // namespace

DESCRIBE(ContentType) {
    c.VALUE(Standard).VALUE(Autocorrected).VALUE(IntegerNumber).VALUE(DecimalNumber).VALUE(Alphanumeric);
    c.VALUE(Name).VALUE(EmailAddress).VALUE(Password).VALUE(Pin).VALUE(Custom);
}
DESCRIBE(LineType) {
    c.VALUE(SingleLine).VALUE(MultiLineSubmit).VALUE(MultiLineNewline);
}
DESCRIBE(InputType) {
    c.VALUE(Standard).VALUE(AutoCorrect).VALUE(Password);
}
DESCRIBE(KeyboardType) {
    c.VALUE(Default).VALUE(ASCIICapable).VALUE(NumbersAndPunctuation).VALUE(NumberPad).VALUE(EmailAddress);
}
DESCRIBE(CharacterValidation) {
    c.VALUE(None).VALUE(Integer).VALUE(Decimal).VALUE(Alphanumeric).VALUE(Name).VALUE(EmailAddress);
}

char32_t Validate(CharacterValidation validation, std::u32string_view before, std::u32string_view after,
                  char32_t character) {
    Gap gap{before, after};
    auto keepIf = [character](bool fits) { return fits ? character : U'\0'; };
    switch (validation) {
    case CharacterValidation::Integer: return keepIf(FitsNumber(gap, character, false));
    case CharacterValidation::Decimal: return keepIf(FitsNumber(gap, character, true));
    case CharacterValidation::Alphanumeric: return keepIf(IsPlainLetterOrDigit(character));
    case CharacterValidation::Name: return InName(gap, character);
    case CharacterValidation::EmailAddress: return keepIf(FitsEmailAddress(gap, character));
    case CharacterValidation::None: break;
    }
    return character;
}

} // namespace Nembrio::UI
