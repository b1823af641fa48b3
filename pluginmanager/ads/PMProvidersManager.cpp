/*
 * Reads the records of the partners, starts them one at a time in quiet moments, and keeps the
 * started ones by tag. Two lists feed a single routine: applying a configuration fills toStart,
 * and looking up a tag that has not started fills waiting. The routine ends when nothing is left
 * that may start, so whatever adds a tag or changes a consent has to call StartQueued again.
 * Initialize comes first, as the banners and the platform are used without a check later.
 */
#include "pluginmanager/ads/PMProvidersManager.h"

#include "engine/base/Files.h"
#include "engine/base/Guarded.h"
#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/plugins/consent/IConsentService.h"
#include "pluginmanager/ads/PMBannersMechanism.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Consents.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/FrameRate.h"
#include "pluginmanager/common/Numbers.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/ProviderStart.h"

namespace PM {

using namespace engine;
using namespace Nembrio::Privacy;

DESCRIBE(PMProvidersManager) {
    c.Base<Component>();
}

namespace {

constexpr float usualLowestRate = 27; // frames per second

Handle<PMProvidersManager> runningProviders;

bool HasConsents(const PMProvider& record) {
    return (!record.analyticsConsent || Consents::Has(ConsentType::Analytics)) &&
           (!record.privacyConsent || Consents::Has(ConsentType::PrivacyPolicy));
}

} // namespace

Handle<PMProvidersManager> PMProvidersManager::Instance() {
    return runningProviders;
}

void PMProvidersManager::Initialize(Handle<SceneObject> parent, Handle<PMBannersMechanism> itsBanners,
                                    Handle<PlatformPluginManager> itsPlatform) {
    if (parent) Object().SetParent(parent, false);
    runningProviders = this;
    banners = itsBanners;
    platform = itsPlatform;
    LoadRecords();
    FollowConsents();
    // Only from then on is it known what the player agreed to in earlier sessions.
    Core::InitializationSucceeded.Add(this, [this] {
        FollowConsents();
        ConsentChange();
    });
    Core::WillDeinitialize.Add(this, [this] { consents.End(); });
}

void PMProvidersManager::LoadRecords() {
    std::string name = PMSerializer::ProvidersDataFile();
    std::optional<Path> file = folders.FindContent(name);
    std::string text = file ? ReadText(*file).value_or("") : "";
    for (const PMProvider& record : PMSerializer::DeserializePMProviderList(text))
        records.Add(record.tag, record);
    if (records.Empty()) LogWarning("No partner is known from " + name);
}

void PMProvidersManager::FollowConsents() {
    // The service may not be there yet. Then nothing is followed until this is called again after
    // the Core's initialization.
    if (Ref<IConsentService> service = Core::GetService<IConsentService>())
        consents = service->ConsentStatusChanged.Add([this](ConsentType, ConsentStatus) { ConsentChange(); });
}

void PMProvidersManager::ConsentChange() {
    for (const auto& [tag, provider] : providers) {
        if (auto withConsent = As<IConsent>(provider)) withConsent->ChangeConsent(Consents::HasFor(provider));
    }
    // The routine may have ended with tags still held back for lack of consent, so it needs a new
    // start here.
    StartQueued();
}

void PMProvidersManager::PluginManagerIsStarted() {
    PMLogger::Info("PluginManagerIsStarted ");
    queue = Split(PluginManager::GetParameter("PM_PROVIDER_QUEUE"), ";", EmptyParts::Drop);
    for (auto& [tag, record] : records) {
        bool startsByItself =
            record.priority == PMProviderPriority::OnStart || record.priority == PMProviderPriority::OnIdle;
        bool isListed = std::ranges::count(toStart, tag) + std::ranges::count(waiting, tag) > 0;
        if (!startsByItself || isListed || providers.Contains(tag)) continue;
        record.waitForInit = true;
        toStart.push_back(tag);
    }
    SortWaiting();
    StartQueued();
}

void PMProvidersManager::SortWaiting() {
    std::erase_if(queue, [this](const std::string& tag) { return std::ranges::count(waiting, tag) == 0; });
    std::ranges::stable_sort(waiting, {}, [this](const std::string& tag) {
        // A tag that the queue does not name gets the queue's size and so lands behind the named
        // ones, in its old order. With the queue B;A, the waiting C, A, B become B, A, C.
        return std::ranges::find(queue, tag) - queue.begin();
    });
    std::erase_if(waiting, [this](const std::string& tag) {
        PMProvider& record = records.At(tag);
        if (record.type != PMProviderType::Ad || Ad::UsedTags().contains(tag)) return false;
        // Clearing the mark lets a later lookup queue this partner again.
        record.waitForInit = false;
        return true;
    });
}

Handle<IProvider> PMProvidersManager::operator[](const std::string& tag) {
    if (const Handle<IProvider>* started = providers.Find(tag)) return *started;
    if (PMProvider* record = records.Find(tag)) {
        Queue(tag, *record);
        StartQueued();
    }
    return nullptr;
}

bool PMProvidersManager::ContainsKey(const std::string& tag) {
    return static_cast<bool>((*this)[tag]);
}

void PMProvidersManager::Queue(const std::string& tag, PMProvider& record) {
    bool isOnDemand = record.priority == PMProviderPriority::OnDemand;
    // The mark keeps repeated lookups from listing a tag twice. Partners with another priority are
    // not queued by a lookup; those that start with the game come through toStart.
    if (record.waitForInit || (!isOnDemand && record.priority != PMProviderPriority::OnIdle)) return;
    record.waitForInit = true;
    waiting.insert(isOnDemand ? waiting.end() : waiting.begin(), tag);
}

void PMProvidersManager::StartQueued() {
    if (!starting.IsRunning()) starting = Start(StartOneByOne());
}

// One a frame, until only those are left that the player has not agreed to.
Routine PMProvidersManager::StartOneByOne() {
    std::string text = PluginManager::GetRemoteParameter("PM_PROVIDER_INIT_FPS");
    // No parameter means the usual rate, but text that is no number gives 0, which makes
    // IsQuietMoment work out the limit from this machine.
    float lowestRate = text.empty() ? usualLowestRate : NumberIn(text).value_or(0);
    while (!toStart.empty() || !waiting.empty()) {
        co_await EndOfFrame();
        if (!IsQuietMoment(lowestRate)) continue;
        std::optional<std::string> tag = TakeNext(toStart);
        if (!tag) tag = TakeNext(waiting);
        // Neither list has a partner with its consents. The tags stay listed until a consent
        // changes or the next lookup or configuration starts the routine again.
        if (!tag) co_return;
        Guarded("starting partner " + *tag,
                [&] { platform->providerStart->InitProvider(*tag, records.At(*tag)); });
    }
}

// A lowest rate of 0 goes by what this machine usually reaches.
bool PMProvidersManager::IsQuietMoment(float lowestRate) const {
    if (PluginManager::GetGameState() == GameState::Gameplay || !platform->frameRate) return false;
    const FrameRate& rate = *platform->frameRate;
    // The limit lies a quarter of the way from the average down to the lowest. With 60 and 40 it
    // is 60 - 20 / 4 = 55.
    if (lowestRate <= 0) lowestRate = rate.Average() - (rate.Average() - rate.Lowest()) / 4;
    return rate.Current() >= lowestRate;
}

// The first that may start. It leaves its list before its start, which may put others there.
std::optional<std::string> PMProvidersManager::TakeNext(Texts& list) {
    // One round at most: HoldBack moves a refused tag to the end, so without the count the loop
    // would go round for good.
    for (std::size_t left = list.size(); left > 0 && !list.empty(); --left) {
        std::string tag = list.front();
        if (HasConsents(records.At(tag))) {
            list.erase(list.begin());
            return tag;
        }
        HoldBack(list);
    }
    return {};
}

// The first goes to the end, and no other record of its network waits beside it.
void PMProvidersManager::HoldBack(Texts& list) {
    std::string held = list.front();
    const std::string& network = records.At(held).providerName;
    // The other records of the network lose their mark and may be asked for again. With A1 and A2
    // of one network, the list A1, B, A2 becomes B, A1. The held tag was copied above because this
    // erases it too.
    std::erase_if(list, [&](const std::string& tag) {
        PMProvider& record = records.At(tag);
        if (record.providerName != network) return false;
        record.waitForInit = tag == held;
        return true;
    });
    list.push_back(held);
}

void PMProvidersManager::Add(const std::string& tag, Handle<IProvider> provider) {
    if (!providers.Add(tag, provider)) return;
    if (auto withBanners = As<IBannerProvider>(provider)) banners->AddProvider(tag, withBanners);
}

bool PMProvidersManager::IsAlternativeTag(const std::string& tag) {
    return tag != "AA" && runningProviders && !runningProviders->records.Contains(tag);
}

void PMProvidersManager::ExcludeProvider(const std::string& tag) {
    // The tag has to leave both lists along with its record, since TakeNext and HoldBack look up
    // the listed tags in the records.
    std::erase(toStart, tag);
    std::erase(waiting, tag);
    banners->RemoveProvider(tag);
    providers.Erase(tag);
    records.Erase(tag);
}

void PMProvidersManager::ExcludeAdProvider(const std::string& tag) {
    // A partner that has not started has just its record to mark. A started adapter is switched
    // off under all its tags, as they share one object.
    if (Handle<IProvider>* started = providers.Find(tag))
        (*started)->isProviderEnable = false;
    else if (PMProvider* record = records.Find(tag))
        record->enableAds = false;
}

void PMProvidersManager::ExcludeVideoProvider(const std::string& tag) {
    if (Handle<IProvider>* started = providers.Find(tag)) {
        if (auto videos = As<IVideoAds>(*started)) videos->isVideoEnable = false;
    } else if (PMProvider* record = records.Find(tag)) {
        record->enableVideo = false;
    }
}

void PMProvidersManager::ExcludeBannerProvider(const std::string& tag) {
    if (Handle<IProvider>* started = providers.Find(tag)) {
        // The flag goes off before the strip is ended, because another network's strip may follow
        // from there.
        if (auto strips = As<IBannerProvider>(*started)) strips->isBannerEnable = false;
        banners->EndStripOf(tag);
    } else if (PMProvider* record = records.Find(tag)) {
        record->enableBanners = false;
    }
}

void PMProvidersManager::SetUserId(const std::string& userId) {
    // This reaches the partners started so far; one that starts later does not get the id from
    // here.
    for (const auto& [tag, provider] : providers) {
        if (auto withId = As<IProviderWithUserId>(provider)) withId->SetUserId(userId);
    }
}

} // namespace PM
