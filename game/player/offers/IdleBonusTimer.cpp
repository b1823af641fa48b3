/*
 * Times the idle bonus by one text property that holds the server time of the last collection. The
 * time left is the idle rate minus the time since that stamp; once it has run out,
 * CollectIdleBonus renews the stamp and pays. Asking can write too: a missing stamp is set by the
 * first query that needs it, provided server time is known.
 */
#include "game/player/offers/IdleBonusTimer.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/time/ServerDateTimeService.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/services/analytics/GameReporter.h"

namespace Lotmark {

using namespace engine;

namespace {

constexpr const char* idleCollectedTimePropertyKey = "AppScenarioIdleCollected";

std::optional<DateTime> ServerNow() {
    auto time = Core::GetService<Nembrio::ServerDateTimeService>();
    return time && time->WasReceived() ? std::optional(time->Current()) : std::nullopt;
}

} // namespace

std::string IdleBonusTimer::GetIdleLastCollectedString() {
    auto stamp = Core::Data()->GetProperty<std::string>(idleCollectedTimePropertyKey);
    return stamp ? stamp->Value() : "";
}

void IdleBonusTimer::SetIdleLastCollected(const std::string& time) {
    std::optional<DateTime> now = ServerNow();
    // Without server time there is no present moment to write; a given time is still stored.
    if (time.empty() && !now) return;
    if (auto stamp = Core::Data()->GetProperty<std::string>(idleCollectedTimePropertyKey))
        stamp->SetValue(time.empty() ? ToText(*now, "s") : time);
}

DateTime IdleBonusTimer::GetIdleLastCollected() {
    DateTime last = ParseDateTime(GetIdleLastCollectedString()).value_or(DateTime::Min());
    // This also covers text that can't be read. The caller still gets the earliest date this once,
    // which GetTimeSinceCollecting turns into zero.
    if (last == DateTime::Min()) SetIdleLastCollected();
    return last;
}

TimeSpan IdleBonusTimer::GetTimeSinceCollecting() {
    DateTime last = GetIdleLastCollected();
    std::optional<DateTime> now = ServerNow();
    if (!now || last == DateTime::Min()) return {};
    // With a rate of 4 hours, a stamp of 12:00 and 15:00 now, 3 hours have passed and 1 is left.
    if (last <= *now) return *now - last;
    SetIdleLastCollected(); // the clock was ahead, and is right again
    return {};
}

TimeSpan IdleBonusTimer::GetTimeLeftToCollect() {
    return PlayerProfileManager::GetIdleRate() - GetTimeSinceCollecting();
}

bool IdleBonusTimer::IsIdleAvailable() {
    if (PlayerProfileManager::CalculateIdleIncomeTotal() < 1) return false;
    if (GetIdleLastCollectedString().empty()) SetIdleLastCollected();
    return true;
}

bool IdleBonusTimer::CanIdleBeCollected() {
    // IsIdleAvailable comes first because it starts a missing interval. Unknown server time gives
    // zero time passed, which a rate of zero would let through, hence the separate check.
    return IsIdleAvailable() && ServerNow() && GetTimeLeftToCollect() <= TimeSpan();
}

bool IdleBonusTimer::CollectIdleBonus() {
    if (!CanIdleBeCollected()) {
        Nembrio::Log::Info("PlayerProfileManager.CollectIdleBonus failed, idle bonus cannot be acquired yet");
        return false;
    }
    const std::string& currency = MiscConfigNode::Config()->DefaultCurrency;
    int income = PlayerProfileManager::CalculateIdleIncomeTotal();
    Analytics::RewardData reward = Analytics::GameReporter::RewardOfCurrency(currency, income);
    reward.name = "idle_bonus";
    Analytics::ExponeaReporterModule::ReportReward(reward, "idle_bonus");

    // The stamp is renewed before the money and the event, so a handler that asks again finds the
    // new interval running.
    SetIdleLastCollected();
    Core::Data()->SaveProperty(idleCollectedTimePropertyKey); // the store writes the money at once, too
    Core::Store()->AddCurrency(currency, income);
    IdleBonusCollected.Raise();
    return true;
}

} // namespace Lotmark
