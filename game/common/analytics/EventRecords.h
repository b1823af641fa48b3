#pragma once

#include "game/common/analytics/EventData.h"

#include <cstdint>
#include <vector>

namespace Lotmark::Analytics {

// Sets each parameter under the record's name, a point and its own.
void MirrorInto(Parameters& mirror, std::string_view recordName, const Parameters& parameters);

// The values of one kind of event, which are filled in bit by bit until it is sent. An empty text is sent as
// none.
template <class Record>
struct EventRecord {
    void UpdateDictionary(Parameters& mirror) const {
        MirrorInto(mirror, Record::recordName, static_cast<const Record&>(*this).GetDictionary());
    }
    void ClearToDefault() { static_cast<Record&>(*this) = Record(); }
};

// The panel of a mission has opened.
struct LevelOpenData : EventRecord<LevelOpenData> {
    static constexpr const char *recordName = "LevelOpenData", *eventName = "level_open";

    std::string objectiveType = defaultString;
    std::string gameMode = defaultString;
    std::string carName = defaultString;
    std::string missionName = defaultString;
    int levelNumber = defaultInt; // one more than he has finished of its kind
    std::string enterMethod = defaultString;

    Parameters GetDictionary() const;
};

// It has closed, and the mission was not started.
struct LevelCloseData : EventRecord<LevelCloseData> {
    static constexpr const char *recordName = "LevelCloseData", *eventName = "level_close";

    LevelOpenData panel;           // as it was at that moment
    int timeFromOpen = defaultInt; // seconds

    Parameters GetDictionary() const;
};

// A mission has loaded.
struct LevelStartData : EventRecord<LevelStartData> {
    static constexpr const char *recordName = "LevelStartData", *eventName = "level_start";

    std::string gameMode = defaultString;
    std::string carName = defaultString;
    std::string missionName = defaultString;
    int startingPosition = defaultInt; // in a joint mission, from 1
    int level_number = defaultInt;
    int time_before_start = defaultInt; // seconds
    std::string objective_type = defaultString;

    Parameters GetDictionary() const;
};

// A run has ended, in whatever way.
struct LevelEndData : EventRecord<LevelEndData> {
    static constexpr const char *recordName = "LevelEndData", *eventName = "level_end";

    LevelStartData levelStartData;      // neither mirrored nor cleared
    std::string result = defaultString; // "win", "loss", "quit" or "restart"
    std::string failCause = defaultString;
    int position = defaultInt;
    int rewindAmount = defaultInt;
    float duration = defaultFloat; // seconds
    int pedestrians_hit = defaultInt;

    Parameters GetDictionary() const;
    void UpdateDictionary(Parameters& mirror) const { MirrorInto(mirror, recordName, OwnParameters()); }
    void ClearToDefault();

private:
    Parameters OwnParameters() const;
};

// The invitation to a joint mission has closed.
struct JoinClosedData : EventRecord<JoinClosedData> {
    static constexpr const char *recordName = "JoinClosedData", *eventName = "join_closed";

    int timeFromAppearing = defaultInt; // seconds
    std::string gpsSet = defaultString;
    std::string carName = defaultString;

    Parameters GetDictionary() const;
};

// The player was fined.
struct TicketReceivedData : EventRecord<TicketReceivedData> {
    static constexpr const char *recordName = "TicketReceivedData", *eventName = "ticket_received";

    std::string cause = defaultString;
    std::string vipMode = defaultString;

    Parameters GetDictionary() const;
};

// He has settled the fine.
struct TicketPaidData : EventRecord<TicketPaidData> {
    static constexpr const char *recordName = "TicketPaidData", *eventName = "ticket_paid";

    int price = defaultInt;
    std::string type = defaultString; // a currency, "videoAd", or "diamonds" for the pass
    std::string vipModeBought = defaultString;
    std::string cause = defaultString;
    std::string vipMode = defaultString;

    Parameters GetDictionary() const;
};

// A step of a tutorial has begun.
struct TutorialsData {
    static constexpr const char* eventName = "tutorial_step";

    TutorialsData() = default;
    TutorialsData(const std::string& stepName, int realStepNumber); // saves the number of a new step

    std::string activeTutorialName = defaultString;
    int tutorialStepNumber = defaultInt; // in the order in which this player first met the steps
    int realStepNumber = defaultInt;

    Parameters GetDictionary() const;
    void ClearToDefault() { *this = {}; }
};

// These are sent by name.
enum class AdType : std::int32_t { Video, Interstitial, None };
enum class AdResult : std::int32_t { End, Cancel, Click, Fail, PlaybackFail, None };
enum class AdSource : std::int32_t {
    Crate,
    None,
    crate_skip_timer,
    spawn_crate,
    free_parts,
    free_customize_parts,
    free_cash,
    free_gems,
    ticket,
    rent_car,
    extend_car_rental,
    double_rewards,
    after_mission,
    missing_parts_crate,
    lobby,
    pause
};

// A video has ended or could not be had, or an interstitial was shown.
struct AdData : EventRecord<AdData> {
    static constexpr const char *recordName = "AdData", *eventName = "ad";

    std::string provider = defaultString;
    AdType enumType = AdType::None;
    AdResult enumResult = AdResult::None;
    AdSource enumSource = AdSource::None;

    Parameters GetDictionary() const;
};

// The player has had crates dropped on the town.
struct DropCrateData {
    static constexpr const char* eventName = "dropCrateSpawned";

    std::vector<std::string> paths; // of their templates
    int cratesNumber = defaultInt;
    std::string currency = defaultString; // stays so when a video paid

    Parameters GetDictionary() const;
    void ClearToDefault() { *this = {}; }
};

// A purchase for real money.
struct RealMoneyPurchaseData : EventRecord<RealMoneyPurchaseData> {
    static constexpr const char *recordName = "RealMoneyPurchaseData", *eventName = "payment";

    std::string type = defaultString;
    std::string productId = defaultString;
    std::string currency = defaultString;
    float grossAmount = defaultFloat; // as the platform asked it
    float baseCost = defaultFloat;    // as the store lists it

    Parameters GetDictionary() const;
};

// Any other item that the store hands out.
struct VirtualCurrencyPurchaseData : EventRecord<VirtualCurrencyPurchaseData> {
    static constexpr const char *recordName = "VirtualCurrencyPurchaseData", *eventName = "virtual_payment";

    std::string purchasedItem = defaultString;
    std::string cause = defaultString;
    std::string location = defaultString;
    std::string type = defaultString; // the currency
    int price = defaultInt;

    Parameters GetDictionary() const;
};

// Pay of a mission, or idle income.
struct RewardData : EventRecord<RewardData> {
    static constexpr const char *recordName = "RewardData", *eventName = "reward";

    std::string name = defaultString;
    std::string source = defaultString;
    std::string type = defaultString;
    std::string rarity = defaultString;
    int amount = defaultInt;

    Parameters GetDictionary() const;
};

// He drives another car than before.
struct ChangeVehicleData : EventRecord<ChangeVehicleData> {
    static constexpr const char *recordName = "ChangeVehicleData", *eventName = "change_car";

    std::string type = defaultString; // its garage
    std::string name = defaultString;
    std::string previousName = defaultString;
    int stars = defaultInt;

    Parameters GetDictionary() const;
};

// He has paid for the next level of a car.
struct UpgradeCarData : EventRecord<UpgradeCarData> {
    static constexpr const char *recordName = "UpgradeCarData", *eventName = "upgrade";

    UpgradeCarData();
    UpgradeCarData(std::string type, std::string name, int starsNumber,
                   const std::vector<std::pair<std::string, int>>& costs); // currencies and amounts

    std::string type = defaultString; // its garage
    std::string name = defaultString;
    int starsNumber = defaultInt;
    engine::OrderedMap<std::string, int> craftingCosts; // by part or currency

    Parameters GetDictionary() const;
    void UpdateDictionary(Parameters& mirror) const;

private:
    Parameters CarParameters() const;
    void WriteCosts(Parameters& into) const;
};

// He could not pay for something.
struct RunOutOfMoneyData : EventRecord<RunOutOfMoneyData> {
    static constexpr const char *recordName = "RunOutOfMoneyData", *eventName = "run_out_of_money";

    std::string currency = defaultString;
    std::string lastSpend = defaultString;
    std::string itemClicked = defaultString;

    Parameters GetDictionary() const;
};

} // namespace Lotmark::Analytics
