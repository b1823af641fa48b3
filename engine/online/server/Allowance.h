#pragma once

#include "engine/online/wire/Protocol.h"

#include <algorithm>

namespace engine::online {

// So much a second, saved up to a limit, and full at first unless said otherwise.
class Allowance {
public:
    Allowance(double perSecond, double most) : Allowance(perSecond, most, most) {}
    Allowance(double perSecond, double most, double atFirst)
        : perSecond(perSecond), most(most), left(atFirst) {}

    bool HasAny(Time now) {
        if (filled != Time() && now > filled)
            left = std::min(most, left + perSecond * std::chrono::duration<double>(now - filled).count());
        filled = now;
        return left >= 1;
    }
    // May run into debt, which has to be waited off.
    void Spend(double amount) { left -= amount; }
    bool TakeOne(Time now) {
        if (!HasAny(now)) return false;
        Spend(1);
        return true;
    }

private:
    double perSecond;
    double most;
    double left;
    Time filled{};
};

} // namespace engine::online
