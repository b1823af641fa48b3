/*
 * Small components for trying features by hand: date parsing, mission queries, store events,
 * adverts, the snow shader and two ways of being called each frame. Much of the work starts from
 * the methods that the DESCRIBE blocks list, and the outcome goes to the log or into public
 * fields. The mission probe also refreshes two of its fields each frame, while its other two keep
 * the answer of the last call.
 */
#include "tools/debug/spare/FeatureProbes.h"

#include "engine/base/DateTime.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/render/Shader.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/plugins/adverts/IInterstitials.h"
#include "game/common/Moment.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/missions/model/LevelsConfigHelper.h"

#include <numeric>

namespace Working {

using namespace engine;

using Lotmark::LevelsConfigHelper;
using Lotmark::UpdateManager;

namespace {

// The text is chosen by useInvariantString alone and the culture by the caller, so either text can
// be tried with either culture. A text that can't be read is logged in quotes and raises nothing
// here.
void LogDate(const DateParserTest& test, Culture culture) {
    const std::string& text = test.useInvariantString ? test.dateInvariantString : test.dateString;
    std::optional<DateTime> date = ParseDateTime(culture, text);
    LogInfo(date ? ToText(*date) : "'" + text + "' is no date");
}

// A missing mission becomes the text "null", which tells it apart from a field still empty because
// nobody has asked yet.
std::string IdentifierOf(const Ref<Lotmark::LotmarkMission>& mission) {
    return mission ? mission->Identifier() : "null";
}

} // namespace

DESCRIBE(DateParserTest) {
    c.Base<Component>().FIELD(dateString).FIELD(dateInvariantString).FIELD(useInvariantString);
    c.FIELD(useCustomCulture).FIELD(cultureId).METHOD(DateTimeParse).METHOD(DateTimeParseInvariant);
    c.METHOD(EnumerableTest);
}

DESCRIBE(FilterTest) {
    c.Base<Component>();
}

DESCRIBE(MissionTester) {
    c.Base<Component>();
    c.FIELD(nextMissionId).FIELD(nextUnlockedMissionId).FIELD(lastLoadedMission).FIELD(lobby);
    c.METHOD(GetNextMission).METHOD(GetNextUnlockedMission);
}

DESCRIBE(StoreCurrencyListener) {
    c.Base<Component>();
}

DESCRIBE(TestAdButton) {
    c.Base<Component>().FIELD(interstitialKey).FIELD(snowFeature).FIELD(material).FIELD(materialPath);
    c.METHOD(ShowAd).METHOD(ToggleSnow).METHOD(ToggleIntensity);
}

DESCRIBE(TarselTestScript) {
    c.Base<Component>();
}

DESCRIBE(ManagedUpdateTestScript) {
    c.Base<Component>();
}

void DateParserTest::DateTimeParse() const {
    LogDate(*this, Culture::Device());
}

void DateParserTest::DateTimeParseInvariant() const {
    // An unknown cultureId falls back to the invariant culture without a message, so a mistyped id
    // gives the same log as useCustomCulture switched off.
    LogDate(*this, useCustomCulture ? Culture::Find(cultureId).value_or(Culture::Invariant())
                                    : Culture::Invariant());
}

void DateParserTest::EnumerableTest() const {
    std::array<int, 10> numbers;
    std::iota(numbers.begin(), numbers.end(), 0);
    // The first three steps of a shuffle. Slot i is swapped with itself or a later one, so a
    // number already logged can't come up again. If the first draw picks slot 7, slot 0 gets 7 and
    // slot 7 gets 0, which can still be drawn.
    for (int i = 0; i < 3; ++i) {
        std::swap(numbers[std::size_t(i)],
                  numbers[std::size_t(Random::Shared().Range(i, int(numbers.size())))]);
        LogInfo(Format("{0}", numbers[std::size_t(i)]));
    }
}

bool FilterTest::IsProper(const std::string& carStoreType) {
    auto vehicle = Lotmark::VehiclesInfo::GetItem(carStoreType);
    // A store type without a vehicle is filtered out, not treated as an error.
    return vehicle && vehicle->enableAutomaticCameraPositionChangeOnReverse;
}

void MissionTester::GetNextMission() {
    nextMissionId = IdentifierOf(LevelsConfigHelper::GetNextMission());
}

void MissionTester::GetNextUnlockedMission() {
    nextUnlockedMissionId =
        IdentifierOf(LevelsConfigHelper::GetNextUnlockedMission(LevelsConfigHelper::LoadedMission()));
}

void MissionTester::OnFrame() {
    // Polled, so these two fields follow the game without a button.
    lastLoadedMission = IdentifierOf(LevelsConfigHelper::LoadedMission());
    lobby = Lotmark::Moment::isOpenWorld;
}

void StoreCurrencyListener::OnCreated() {
    Core::Store()->CurrencyCountChanged.Add(this, [](const std::string& currency, std::int64_t count) {
        LogInfo(Format("## Currency '<color=green>{0}</color>': '<color=red>{1}</color>'", currency, count));
    });
}

void TestAdButton::ShowAd() const {
    // Logged before the call, so the attempt leaves a trace even when no advert appears.
    LogInfo("Try show interstitial with key: '" + interstitialKey + "'");
    Core::Adverts()->Interstitials().Show(interstitialKey);
}

bool TestAdButton::LoadMaterial() {
    // A material that is already set wins over the path. After one successful load a new
    // materialPath has no effect, while a failed load is tried again at the next call.
    if (!material) material = resources.Load<Material>(materialPath);
    return bool(material);
}

void TestAdButton::ToggleSnow() {
    // The global keyword and the material's are each flipped from their own state, so two that
    // start out different stay different. Without a material only the global one changes.
    Shader::SetGlobalKeyword(snowFeature, !Shader::IsGlobalKeyword(snowFeature));
    if (!LoadMaterial()) return;
    bool isOn = material->HasKeyword(snowFeature);
    LogInfo(Format("[ToggleSnow] current: {0}", isOn));
    material->SetKeyword(snowFeature, !isOn);
}

void TestAdButton::ToggleIntensity() {
    if (!LoadMaterial()) return;
    PropertyId snow = PropertyId::Of("_Snow");
    // Switches between two strengths: 1 goes to 0.64, and 0.64, being under 0.9, goes back to 1.
    // Any other value up to 0.9 also goes to 1 first.
    float before = material->GetFloat(snow), after = before > 0.9f ? 0.64f : 1;
    material->Set(snow, after);
    LogInfo(Format("[ToggleSnowIntensity] {0} -> {1}", before, after));
}

void ManagedUpdateTestScript::OnEnabled() {
    // The manager may be absent, so it is checked here and again in OnDisabled, which has to undo
    // this registration.
    if (UpdateManager::Instance()) UpdateManager::Instance()->Register(this);
}

void ManagedUpdateTestScript::OnDisabled() {
    if (UpdateManager::Instance()) UpdateManager::Instance()->Unregister(this);
}

} // namespace Working
