#include "engine/base/Digits.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

Digits::Digits(std::uint64_t value, bool negative) : usual(20), negative(negative) {
    if (value == 0) return;
    count = static_cast<int>(std::to_chars(digits, digits + sizeof digits, value).ptr - digits);
    point = count;
    while (digits[count - 1] == '0') count--;
}

Digits::Digits(std::int64_t value)
    : Digits(value < 0 ? 0 - static_cast<std::uint64_t>(value) : static_cast<std::uint64_t>(value),
             value < 0) {}

Digits::Digits(float value) : usual(7) {
    Read(value);
}

Digits::Digits(double value) : usual(15) {
    Read(value);
}

template <class Real>
void Digits::Read(Real value) {
    negative = std::signbit(value);
    if (std::isnan(value)) {
        negative = false;
        special = "NaN";
        return;
    }
    if (std::isinf(value)) {
        special = "Infinity";
        return;
    }
    if (value == 0) return;

    char text[32]; // 1.234e-05
    char* end = std::to_chars(text, text + sizeof text, std::abs(value), std::chars_format::scientific).ptr;
    char* mark = std::find(text, end, 'e');
    for (char* c = text; c != mark; c++) {
        if (*c != '.') digits[count++] = *c;
    }
    int exponent = 0;
    std::from_chars(mark[1] == '+' ? mark + 2 : mark + 1, end, exponent);
    point = exponent + 1;
}

bool Digits::WriteSpecial(std::string& target, const NumberSymbols& symbols) const {
    if (!special) return false;
    if (negative) target += symbols.minus;
    target += special;
    return true;
}

void Digits::RoundTo(int kept) {
    if (kept >= count) return;
    bool up = kept >= 0 && digits[kept] >= '5';
    count = std::max(kept, 0);
    if (up) {
        while (count > 0 && digits[count - 1] == '9') count--;
        if (count > 0) {
            digits[count - 1]++;
        } else {
            digits[count++] = '1';
            point++;
        }
    }
    while (count > 0 && digits[count - 1] == '0') count--;
}

void Digits::WriteGeneral(std::string& target, const NumberSymbols& symbols, int wanted,
                          char exponent) const {
    if (WriteSpecial(target, symbols)) return;
    Digits rounded = *this;
    if (wanted > 0) rounded.RoundTo(wanted);

    int longest = wanted > 0 ? wanted : std::max(usual, count);
    if (rounded.count == 0 || (rounded.point <= longest && rounded.point > -4)) {
        rounded.Write(target, symbols, {.mostDecimals = std::max(rounded.count - rounded.point, 0)});
        return;
    }

    if (rounded.negative) target += symbols.minus;
    target += rounded.digits[0];
    if (rounded.count > 1) {
        target += symbols.decimalPoint;
        target.append(rounded.digits + 1, static_cast<std::size_t>(rounded.count - 1));
    }
    int power = rounded.point - 1;
    target += exponent;
    target += power < 0 ? '-' : '+';
    if (std::abs(power) < 10) target += '0';
    char text[8];
    target.append(text, std::to_chars(text, text + sizeof text, std::abs(power)).ptr);
}

void Digits::Write(std::string& target, const NumberSymbols& symbols, Picture picture) const {
    if (WriteSpecial(target, symbols)) return;
    Digits rounded = *this;
    rounded.RoundTo(point + picture.mostDecimals);
    if (rounded.count == 0) {
        rounded.point = 0;
        rounded.negative = false; // -0.004 with two decimals is 0.00
    }

    if (rounded.negative) target += symbols.minus;
    const int whole = std::max(rounded.point, picture.leading);
    const bool isGrouped = picture.grouped && whole >= symbols.firstGroup + symbols.fewestBefore;
    for (int left = whole; left > 0; left--) {
        target += rounded.At(rounded.point - left);
        int beyond = left - 1 - symbols.firstGroup;
        if (isGrouped && beyond >= 0 && beyond % symbols.furtherGroup == 0) target += symbols.groupSeparator;
    }
    int decimals = std::max(rounded.count - rounded.point, picture.fewestDecimals);
    if (decimals > 0) target += symbols.decimalPoint;
    for (int i = 0; i < decimals; i++) target += rounded.At(rounded.point + i);
}

} // namespace engine
