#include "pluginmanager/spare/MidCoreConversionReporter.h"

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/device/Preferences.h"

#include <algorithm>
#include <array>

namespace PM {

using namespace engine;

namespace {

// Dollars up to which each value counts, from 19 on.
constexpr int firstBandValue = 19;
constexpr std::array bands = {1.15f, 1.5f, 1.85f, 2.5f, 4.0f, 6.0f, 8.5f, 15.0f, 25.0f, 40.0f, 62.5f, 87.5f};
constexpr int buyersMark = 32;

int BandOf(float revenue) {
    if (revenue < 0) return 0;
    if (revenue <= 0.1f) return ToInt(RoundToEven(revenue * 100));
    if (revenue <= 1) return ToInt(RoundToEven((revenue - 0.2f) * 10)) + 11;
    return firstBandValue + static_cast<int>(std::ranges::lower_bound(bands, revenue) - bands.begin());
}

} // namespace

int MidCoreConversionReporter::GetConversionValue() {
    float revenue = preferences.GetFloat("HC_CR_LifeTimeRevenue") +
                    static_cast<float>(preferences.GetInt("HC_CR_IapRevenue"));
    return BandOf(revenue) + (preferences.Has("HC_HAVE_PURCHASE") ? buyersMark : 0);
}

bool MidCoreConversionReporter::IsFirst24Hours() const {
    return firstStartDate && Clock::UtcNow() - *firstStartDate <= TimeSpan::FromHours(24);
}

} // namespace PM
