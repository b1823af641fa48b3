#pragma once

#include "engine/base/Event.h"

#include <map>
#include <string>

namespace PM {

// Leaves a network alone for a while after it has failed several times in a row. The configuration sets both
// for each type of advert: "PM_BANNER_BAN_TRY" and "PM_BANNER_BAN_TIME" for "BANNER".
class PMAdSemafor {
public:
    explicit PMAdSemafor(std::string adType, int maxTry = defaultTries);
    PMAdSemafor(const PMAdSemafor&) = delete;

    void SetConfiguration();

    void BanAd(const std::string& tag); // it has failed once more
    void UnBanAd(const std::string& tag) { failures.erase(tag); }
    // Each question about a tag that has failed counts as one more failure.
    bool IsAdBanned(const std::string& tag);

private:
    static constexpr int defaultTries = 2;
    static constexpr float defaultSeconds = 15;

    struct Failures {
        int count = 0;
        double lastTime = 0; // real time
    };

    std::string adType;
    int maxTry;
    float banSeconds = defaultSeconds;
    std::map<std::string, Failures, std::less<>> failures;
    engine::Subscription configurationChange;
};

} // namespace PM
