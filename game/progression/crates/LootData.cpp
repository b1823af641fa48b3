/*
 * Keeps the wait of a crate as the text of its end moment, so that what is left is worked out from
 * the server's clock at each question and nothing has to count down. StartUnlocking writes that
 * end, the skipping and shortening methods move it, and TimeToUnlockLeft and FitToClock parse it
 * again.
 */
#include "game/progression/crates/LootData.h"

#include "framework/core/logging/Log.h"
#include "game/common/util/AppTime.h"
#include "game/progression/crates/LootCrate.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(LootCrateLocked) {
    c.FIELD(crateID).FIELD(timeToUnlockInitial).FIELD(timeToUnlockLeft).FIELD(skippedAmount);
    c.FIELD(activated).FIELD(unlockTime);
}
DESCRIBE(LootData) {
    c.FIELD(socialCratesLocked).FIELD(cargoCratesLocked);
    c.FIELD(freeSocialCrateLocked).FIELD(freeCargoCrateLocked).FIELD(setAside);
    c.FIELD(currentSocialShop).FIELD(currentCargoShop).FIELD(currentCargoDrop);
    c.FIELD(firstCargoReceived).FIELD(appLastRegisteredTime);
}

LootCrateLocked::LootCrateLocked(const LootCrate& crate)
    : crateID(crate.ID), timeToUnlockInitial(crate.UnlockMinutes()) {}

void LootCrateLocked::StartUnlocking() {
    activated = true;
    unlockTime = ToText(Misc::AppTime::ServerTime() + TimeSpan::FromMinutes(timeToUnlockInitial));
}

void LootCrateLocked::SkipUnlockTime() {
    unlockTime = ToText(Misc::AppTime::ServerTime());
}

void LootCrateLocked::DecreaseUnlockTime(int seconds) {
    Nembrio::Log::InfoFormat("Decrease time: {0}, unlock time: {1}", seconds, unlockTime);
    if (auto moment = ParseDateTime(unlockTime))
        unlockTime = ToText(*moment - TimeSpan::FromSeconds(seconds));
}

int LootCrateLocked::TimeToUnlockLeft() const {
    using Limits = std::numeric_limits<int>;
    // Without a readable text the end is the earliest date, some 64 billion seconds ago. That is
    // beyond an int, so the value is clamped as a double before the cast.
    const engine::DateTime end = ParseDateTime(unlockTime).value_or(engine::DateTime::Min());
    const TimeSpan left = Misc::AppTime::EndOfWait(end, TimeSpan::FromMinutes(timeToUnlockInitial)) -
                          Misc::AppTime::ServerTime();
    return int(std::clamp<double>(left.TotalSeconds(), Limits::min(), Limits::max()));
}

bool LootCrateLocked::FitToClock() {
    const auto end = ParseDateTime(unlockTime);
    const TimeSpan length = TimeSpan::FromMinutes(timeToUnlockInitial);
    // When EndOfWait gives back the same end, the wait stands. Otherwise it starts again at its
    // full length.
    if (!end || Misc::AppTime::EndOfWait(*end, length) == *end) return false;
    StartUnlocking();
    return true;
}

} // namespace Lotmark
