#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Culture.h"

namespace engine {

// The decimal digits of a number, the fewest that name it, from which every written form is made.
class Digits {
public:
    explicit Digits(std::uint64_t value, bool negative = false);
    explicit Digits(std::int64_t value);
    explicit Digits(float value);
    explicit Digits(double value);

    // How many digits to write around the decimal point.
    struct Picture {
        int leading = 1; // at least so many before it
        int fewestDecimals = 0;
        int mostDecimals = 0;
        bool grouped = false;
    };

    // Both append to the target; halves round away from zero.
    void Write(std::string& target, const NumberSymbols& symbols, Picture picture) const;
    // With so many digits in all, or the fewest. Takes an exponent below 0.0001 and for numbers with more
    // digits before the point than that.
    void WriteGeneral(std::string& target, const NumberSymbols& symbols, int wanted = 0,
                      char exponent = 'E') const;

private:
    template <class Real>
    void Read(Real value);
    bool WriteSpecial(std::string& target, const NumberSymbols& symbols) const;
    void RoundTo(int kept);
    char At(int place) const { return place >= 0 && place < count ? digits[place] : '0'; }

    char digits[24];
    int count = 0; // none for 0
    int point = 0; // so many digits stand before the decimal point; may lie outside them
    int usual = 0; // digits that the general form writes without an exponent
    bool negative = false;
    const char* special = nullptr; // NaN or Infinity
};

} // namespace engine
