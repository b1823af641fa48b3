/*
 * Turns records of game events into lists of named values, ready to be sent. Each GetDictionary
 * pairs fixed keys with its fields through Sent or NameOfMember, and MirrorInto copies such a list
 * into a larger one under a prefix. Records that contain another record start from its list and
 * add their own values. The tutorial record also reads and writes saved numbers as it is built.
 */
#include "game/common/analytics/EventRecords.h"

#include "engine/reflect/Describe.h"
#include "game/common/properties/PropertyManager.h"

namespace Lotmark::Analytics {

using namespace engine;

// NameOfMember takes its text from these lists, so a new member of an enumeration must be entered
// here too, and renaming one changes what is sent.
DESCRIBE(AdType) {
    c.VALUE(Video).VALUE(Interstitial).VALUE(None);
}
DESCRIBE(AdResult) {
    c.VALUE(End).VALUE(Cancel).VALUE(Click).VALUE(Fail).VALUE(PlaybackFail).VALUE(None);
}
DESCRIBE(AdSource) {
    c.VALUE(Crate).VALUE(None).VALUE(crate_skip_timer).VALUE(spawn_crate);
    c.VALUE(free_parts).VALUE(free_customize_parts).VALUE(free_cash).VALUE(free_gems);
    c.VALUE(ticket).VALUE(rent_car).VALUE(extend_car_rental).VALUE(double_rewards);
    c.VALUE(after_mission).VALUE(missing_parts_crate).VALUE(lobby).VALUE(pause);
}

namespace {

// Only an empty text becomes none. An untouched field still holds "DefaultValue" and is sent as
// that.
Value Sent(const std::string& text) {
    return text.empty() ? Value() : Value::Of(text);
}

// Strings don't end up here: both overloads match them equally well, and then the plain function
// wins over the template. An unset number goes out as -1.
template <class Number>
Value Sent(Number number) {
    return Value::Of(number);
}

template <class Enumeration>
Value NameOfMember(Enumeration member) {
    return Value::Of(std::string(ClassOf<Enumeration>().FindMember(int(member))->name));
}

} // namespace

// The record "AdData" and the parameter "provider" give the key "AdData.provider", so records that
// share a key such as "type" don't overwrite each other in the mirror.
void MirrorInto(Parameters& mirror, std::string_view recordName, const Parameters& parameters) {
    for (const auto& [name, value] : parameters) mirror.Set(std::string(recordName) + "." + name, value);
}

Parameters LevelOpenData::GetDictionary() const {
    return {{"objective_type", Sent(objectiveType)},
            {"game_mode", Sent(gameMode)},
            {"car_name", Sent(carName)},
            {"mission_name", Sent(missionName)},
            {"level_number", Sent(levelNumber)},
            {"enter_method", Sent(enterMethod)}};
}

// The panel's values come first, under the same keys as in the event of its opening, and the time
// is added to them.
Parameters LevelCloseData::GetDictionary() const {
    Parameters all = panel.GetDictionary();
    all.Set("time_from_open", Sent(timeFromOpen));
    return all;
}

Parameters LevelStartData::GetDictionary() const {
    return {{"game_mode", Sent(gameMode)},           {"car_name", Sent(carName)},
            {"mission_name", Sent(missionName)},     {"starting_position", Sent(startingPosition)},
            {"level_number", Sent(level_number)},    {"time_before_start", Sent(time_before_start)},
            {"objective_type", Sent(objective_type)}};
}

// Kept apart from GetDictionary so that UpdateDictionary can mirror these values without those of
// the start.
Parameters LevelEndData::OwnParameters() const {
    return {{"result", Sent(result)},           {"fail_cause", Sent(failCause)},
            {"position", Sent(position)},       {"rewind_amount", Sent(rewindAmount)},
            {"level_duration", Sent(duration)}, {"pedestrians_hit", Sent(pedestrians_hit)}};
}

// No key occurs in both lists, so the second loop adds to the start's values and replaces none of
// them.
Parameters LevelEndData::GetDictionary() const {
    Parameters all = levelStartData.GetDictionary();
    for (const auto& [name, value] : OwnParameters()) all.Set(name, value);
    return all;
}

void LevelEndData::ClearToDefault() {
    // The right side runs first: it resets the whole record and hands back the old one, from which
    // the start's data is then restored.
    levelStartData = std::exchange(*this, {}).levelStartData;
}

Parameters JoinClosedData::GetDictionary() const {
    return {{"time_from_appearing", Sent(timeFromAppearing)},
            {"gps_set", Sent(gpsSet)},
            {"car_name", Sent(carName)}};
}

Parameters TicketReceivedData::GetDictionary() const {
    return {{"cause", Sent(cause)}, {"vip_mode", Sent(vipMode)}};
}

Parameters TicketPaidData::GetDictionary() const {
    return {{"price", Sent(price)},
            {"type", Sent(type)},
            {"vip_mode_bought", Sent(vipModeBought)},
            {"cause", Sent(cause)},
            {"vip_mode", Sent(vipMode)}};
}

// The step's name is itself the key under which its number is saved. If the highest number so far
// is 4, a new step gets 5 and both entries are saved as 5. When the step comes up again, 5 is
// loaded and nothing is written.
TutorialsData::TutorialsData(const std::string& stepName, int realStepNumber)
    : activeTutorialName(stepName), tutorialStepNumber(PropertyManager::Load<int>(stepName)),
      realStepNumber(realStepNumber) {
    constexpr const char* highestKey = "last_Tutorial_Step";
    if (tutorialStepNumber >= 1) return;
    // A stored value below 0 counts as 0, so the first step gets 1.
    tutorialStepNumber = std::max(PropertyManager::Load<int>(highestKey), 0) + 1;
    PropertyManager::Save(stepName, tutorialStepNumber);
    PropertyManager::Save(highestKey, tutorialStepNumber);
}

Parameters TutorialsData::GetDictionary() const {
    return {{"step_name", Sent(activeTutorialName)},
            {"step_number", Sent(tutorialStepNumber)},
            {"real_step_number", Sent(realStepNumber)}};
}

Parameters AdData::GetDictionary() const {
    return {{"type", NameOfMember(enumType)},
            {"provider", Sent(provider)},
            {"result", NameOfMember(enumResult)},
            {"source", NameOfMember(enumSource)}};
}

Parameters DropCrateData::GetDictionary() const {
    Parameters all = {{"cratesNumber", Sent(cratesNumber)}, {"currency", Sent(currency)}};
    // The keys count from 0: two paths give "crate 0" and "crate 1". The field cratesNumber is
    // sent as it was set, whatever the length of the list.
    for (std::size_t i = 0; i < paths.size(); ++i) all.Set("crate " + std::to_string(i), Sent(paths[i]));
    return all;
}

Parameters RealMoneyPurchaseData::GetDictionary() const {
    return {{"type", Sent(type)},
            {"productId", Sent(productId)},
            {"currency", Sent(currency)},
            {"gross_amount", Sent(grossAmount)},
            {"base_cost", Sent(baseCost)}};
}

Parameters VirtualCurrencyPurchaseData::GetDictionary() const {
    return {{"purchased_item", Sent(purchasedItem)},
            {"cause", Sent(cause)},
            {"location", Sent(location)},
            {"type", Sent(type)},
            {"price", Sent(price)}};
}

Parameters RewardData::GetDictionary() const {
    return {{"name", Sent(name)},
            {"source", Sent(source)},
            {"type", Sent(type)},
            {"rarity", Sent(rarity)},
            {"amount", Sent(amount)}};
}

Parameters ChangeVehicleData::GetDictionary() const {
    return {{"type", Sent(type)},
            {"name", Sent(name)},
            {"previous_car", Sent(previousName)},
            {"car_stars", Sent(stars)}};
}

// Fills in five placeholders, "DefaultValue0" to "DefaultValue4", each with the amount -1.
// ClearToDefault assigns a record built this way, so a cleared record holds them as well.
UpgradeCarData::UpgradeCarData() {
    for (int i = 0; i < 5; ++i) craftingCosts.Set(defaultString + std::to_string(i), defaultInt);
}

UpgradeCarData::UpgradeCarData(std::string type, std::string name, int starsNumber,
                               const std::vector<std::pair<std::string, int>>& costs)
    : type(std::move(type)), name(std::move(name)), starsNumber(starsNumber) {
    // Amounts of the same currency are added up, so 50 and 20 of one become a single entry of 70.
    // Entries without a name are left out.
    for (const auto& [currency, amount] : costs) {
        if (!currency.empty()) craftingCosts[currency] += amount;
    }
}

Parameters UpgradeCarData::CarParameters() const {
    return {{"type", Sent(type)}, {"name", Sent(name)}, {"car_stars", Sent(starsNumber)}};
}

// Name and amount share a number that follows the order of the map: the first pair is "part_name0"
// and "part_amount0".
void UpgradeCarData::WriteCosts(Parameters& into) const {
    int index = 0;
    for (const auto& [id, amount] : craftingCosts) {
        std::string number = std::to_string(index++);
        into.Set("part_name" + number, Sent(id));
        into.Set("part_amount" + number, Sent(amount));
    }
}

Parameters UpgradeCarData::GetDictionary() const {
    Parameters all = CarParameters();
    WriteCosts(all);
    return all;
}

// Takes the place of the base's version, because only the car's values get the record's prefix.
// The costs go into the mirror under their bare keys.
void UpgradeCarData::UpdateDictionary(Parameters& mirror) const {
    MirrorInto(mirror, recordName, CarParameters());
    WriteCosts(mirror);
}

// The last spend doesn't pass through Sent, so when empty it stays a text and doesn't turn into
// none.
Parameters RunOutOfMoneyData::GetDictionary() const {
    return {{"currency", Sent(currency)},
            {"last_spend", Value::Of(lastSpend)},
            {"item_clicked", Sent(itemClicked)}};
}

} // namespace Lotmark::Analytics
