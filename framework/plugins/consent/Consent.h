#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace Nembrio::Privacy {

// What a player can agree to. Several make a mask: `ConsentType::Analytics | ConsentType::Profiling`.
enum class ConsentType : std::int32_t {
    None = 0,
    PrivacyPolicy = 1,
    Analytics = 2,
    Profiling = 4,
    AdvertisingIdentifier = 8,
    Over16YearsOld = 16,
    All = 31
};

constexpr ConsentType operator|(ConsentType a, ConsentType b) {
    return ConsentType(std::int32_t(a) | std::int32_t(b));
}
constexpr ConsentType Without(ConsentType mask, ConsentType others) {
    return ConsentType(std::int32_t(mask) & ~std::int32_t(others));
}
constexpr bool Overlaps(ConsentType a, ConsentType b) {
    return (std::int32_t(a) & std::int32_t(b)) != 0;
}

inline constexpr std::array SingleConsentTypes = {ConsentType::PrivacyPolicy, ConsentType::Analytics,
                                                  ConsentType::Profiling, ConsentType::AdvertisingIdentifier,
                                                  ConsentType::Over16YearsOld};

// All that the game asks the player for itself; about the advertising identifier the system decides.
inline constexpr ConsentType PlayerConsentTypes =
    Without(ConsentType::All, ConsentType::AdvertisingIdentifier);

enum class ConsentStatus : std::int32_t { Unknown = 0, Granted = 1, Denied = 2 };

// The status of one single type.
struct ConsentState {
    Privacy::ConsentType ConsentType = Privacy::ConsentType::None;
    Privacy::ConsentStatus ConsentStatus = Privacy::ConsentStatus::Unknown;

    bool operator==(const ConsentState&) const = default;
};
using ConsentStates = std::vector<ConsentState>;

// What came of a question: the player's answers, or why there are none.
struct ConsentViewResult {
    ConsentViewResult() = default;
    explicit ConsentViewResult(ConsentStates states) : ConsentsStates(std::move(states)) {}
    explicit ConsentViewResult(std::string error) : Error(std::move(error)) {}

    bool Failed() const { return !Error.empty(); }

    std::string Error;
    ConsentStates ConsentsStates;
};

} // namespace Nembrio::Privacy
