#pragma once

#include "engine/base/JsonValue.h"
#include "engine/net/Http.h"
#include "engine/scene/Component.h"

#include <deque>

namespace PM {

// Adds up what adverts have earned on this machine, and sends a record of each to a server, where one is set.
// Those that it has not taken yet outlast the game.
class AdImpressionTracker : public engine::Component {
    DESCRIBED(AdImpressionTracker)

public:
    void Initialize();
    // The record is an object with all that the mediation tells; the revenue is in dollars.
    void TrackImpression(engine::JsonValue record, const std::string& mediation,
                         std::optional<double> revenue);

private:
    void RestoreList();
    void StoreList();
    void StartSending();
    engine::Routine SendAll();
    double TimeForNextRetry();                                      // seconds
    static std::string AddressFor(const engine::JsonValue& record); // empty without a server

    std::deque<engine::JsonValue> impressionList; // the oldest first
    engine::RunningRoutine sending;
    double lifetimeRevenue = 0;
    int failCount = 0; // since the last answer
};

} // namespace PM
