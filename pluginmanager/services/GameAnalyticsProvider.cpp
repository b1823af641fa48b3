/*
 * Passes the game's events to the statistics library, once it has started and as long as the
 * player has not refused statistics. Initialize first describes the permitted dimensions,
 * currencies and item types, then starts the library, and only then opens the gate that Counts
 * checks. Events before that are dropped, not stored. The described enumerations below supply both
 * the names offered at the start and the names set later, so the two agree.
 */
#include "pluginmanager/services/GameAnalyticsProvider.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/scene/Application.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Consents.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMNativeUtils.h"
#include "pluginmanager/partners/GameStatistics.h"

namespace PM {

using namespace engine;

namespace {

// The space at the end parts the name from the version: "orvane 4.10.2".
const std::string engineName = "orvane ";

partners::GameStatistics& Library() {
    return Device::Get<partners::GameStatistics>();
}

std::string Join(const Texts& nameParts) {
    std::string name;
    // Colons part the levels of an event's name: "level", "3" and "win" give "level:3:win". Empty
    // parts at the front leave no colon, but one in the middle leaves two in a row.
    for (const std::string& part : nameParts) name += (name.empty() ? "" : ":") + part;
    return name;
}

// The numbers at the beginnings of its parts: "4.10.2b1" is "4.10.2".
std::string CleanVersion(const std::string& version) {
    std::string clean;
    for (const std::string& part : Split(version, ".")) {
        // Without any other character the search finds no end and the whole part is taken. A part
        // that begins with no digit is left out together with its dot: "4.x.2" gives "4.2".
        std::string digits = part.substr(0, part.find_first_not_of("0123456789"));
        if (!digits.empty()) clean += (clean.empty() ? "" : ".") + digits;
    }
    return clean;
}

template <class Dimension>
void OfferDimension(int number) {
    Texts names;
    // The names come from the DESCRIBE blocks, so a value missing there is not offered to the
    // library.
    for (const EnumerationMember& member : ClassOf<Dimension>().Members()) names.push_back(member.name);
    Library().SetAvailableDimensions(number, std::move(names));
}

template <class Dimension>
void SetDimension(int number, Dimension value) {
    PMLogger::Info([=] { return "GAMEANALYTICS SET DIMENSION " + engine::ToText(number); });
    // Sends the value by its name, not its number, to match the names offered by OfferDimension.
    Library().SetDimension(number, TextOfValue(ClassOf<Dimension>(), &value));
}

} // namespace

DESCRIBE(GADimensionDef1) {
    // These names reach the statistics as they stand, so renaming a value also changes what is
    // reported.
    c.VALUE(MusicSettings_On).VALUE(MusicSettings_Off).VALUE(AB_level_test_100818);
    c.VALUE(AB_level_test_100817);
}
DESCRIBE(GADimensionDef2) {
    c.VALUE(test2);
}
DESCRIBE(GADimensionDef3) {
    c.VALUE(test3);
}
DESCRIBE(GameAnalyticsProvider) {
    c.Base<IProvider>();
}

void GameAnalyticsProvider::Initialize(Handle<SceneObject> parent, const Texts& ids) {
    // Both keys are read by position further down, so a shorter list must stop here.
    Check(ids.size() >= 2, "the game's statistics need two keys");
    PMLogger::Info("START GAMEANALYTICS INITIALIZE");
    PlaceBelow(parent);
    (parent ? *parent : Object()).CreateChild("GameAnalytics");
    // Has to come before Start, because the library takes its lists and versions as part of its
    // setup.
    Configure();
    Library().Start(ids[0], ids[1]);
    // Set last, so that no event reaches a library that is not yet configured and started.
    isInitialized = true;
}

void GameAnalyticsProvider::Configure() {
    PMLogger::Info("GameAnalyticsProvider.ConfigureDimensions");
    OfferDimension<GADimensionDef1>(1);
    OfferDimension<GADimensionDef2>(2);
    OfferDimension<GADimensionDef3>(3);
    // One text holds the whole list, parted by semicolons: "gold;gems" allows two currencies. The
    // library accepts resource events only for currencies and item types named beforehand.
    Library().SetAvailableCurrencies(Split(PluginManager::GetLocalParameter("GA_currencyTypes"), ";"));
    Library().SetAvailableItemTypes(Split(PluginManager::GetLocalParameter("GA_itemTypes"), ";"));
    if (PMLogger::Debug()) {
        Library().SetInfoLog(true);
        Library().SetVerboseLog(true);
    }
    Library().SetWrapperVersion(engineName);
    Library().SetEngineVersion(engineName + CleanVersion(Application::EngineVersion()));
    Library().SetBuild(PMNativeUtils::GetBuildVersion());
}

void GameAnalyticsProvider::ChangeConsent(bool hasConsent) {
    // The exchange stores the new answer and gives back the old one, so the library hears of it
    // only when it changes.
    if (std::exchange(consent, hasConsent) != hasConsent) Library().SetEventSubmission(hasConsent);
}

bool GameAnalyticsProvider::Counts() {
    // A player who has not answered yet is counted; only a refusal stops the events.
    return isInitialized && !Consents::AreStatisticsRefused();
}

void GameAnalyticsProvider::LogEvent(const Texts& nameParts) {
    if (!Counts()) return;
    PMLogger::Info("GAMEANALYTICS LogEvent");
    Library().AddDesignEvent(Join(nameParts));
}

void GameAnalyticsProvider::LogEventWithValue(const Texts& nameParts, float value) {
    if (!Counts()) return;
    PMLogger::Info("GAMEANALYTICS LogEvent with value");
    Library().AddDesignEvent(Join(nameParts), value);
}

void GameAnalyticsProvider::LogProgressionEvent(ProgressionStatus status, const std::string& progression1,
                                                const std::string& progression2,
                                                const std::string& progression3, std::optional<int> score) {
    if (!Counts()) return;
    // The library gets the bare number, so the values of the enumeration must keep agreeing with
    // its own.
    int code = static_cast<int>(status);
    // A score of 0 is still a score and is sent; only a missing one takes the other way.
    if (score) {
        PMLogger::Info("GAMEANALYTICS LOG PROGRESSION EVENT WITH VALUE");
        Library().AddProgressionEvent(code, progression1, progression2, progression3, *score);
    } else {
        PMLogger::Info("GAMEANALYTICS LOG PROGRESSION EVENT");
        Library().AddProgressionEvent(code, progression1, progression2, progression3);
    }
}

void GameAnalyticsProvider::LogResourcessEvent(ResourceFlowType flowType, const std::string& currency,
                                               float amount, const std::string& itemType,
                                               const std::string& itemId) {
    if (!Counts()) return;
    PMLogger::Info("GAMEANALYTICS LOG RESOURCESS EVENT");
    // The direction of the flow travels as the enumeration's number, while the amount is passed on
    // unchanged.
    Library().AddResourceEvent(static_cast<int>(flowType), currency, amount, itemType, itemId);
}

void GameAnalyticsProvider::LogBusinessEvent(const std::string&, int, const std::string&, const std::string&,
                                             const std::string&, const std::string&) {
    if (!Counts()) return;
    PMLogger::Info("GAMEANALYTICS LOG BUSINESS EVENT");
    PMLogger::Info("Method LogGABusinessEvent IS NOT IMPLEMENTED ON THIS PLATFORM");
}

void GameAnalyticsProvider::LogBusinessEventAndroid(const std::string& currency, int amount,
                                                    const std::string& itemType, const std::string& itemId,
                                                    const std::string& cartType, const std::string& receipt,
                                                    const std::string& signature) {
    if (!Counts()) return;
    PMLogger::Info("GAMEANALYTICS LOG BUSINESS EVENT");
    // The receipt and its signature go along as they were given, without a check here.
    Library().AddBusinessEvent(currency, amount, itemType, itemId, cartType, receipt, signature);
}

void GameAnalyticsProvider::SetDimension1(GADimensionDef1 value) {
    // The number must be the one under which Configure offered this enumeration, or the library
    // would look for the name in another list.
    if (Counts()) SetDimension(1, value);
}

void GameAnalyticsProvider::SetDimension2(GADimensionDef2 value) {
    if (Counts()) SetDimension(2, value);
}

void GameAnalyticsProvider::SetDimension3(GADimensionDef3 value) {
    if (Counts()) SetDimension(3, value);
}

} // namespace PM
