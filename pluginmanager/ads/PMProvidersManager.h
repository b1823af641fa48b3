#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Routine.h"
#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/config/PMProvider.h"

namespace PM {

class PlatformPluginManager;
class PMBannersMechanism;

// Knows all partners by their tags, and starts each at the right moment: while the player is in the menu and
// frames come fast.
class PMProvidersManager : public engine::Component {
    DESCRIBED(PMProvidersManager)

public:
    using Providers = engine::OrderedMap<std::string, engine::Handle<IProvider>>;
    using Records = engine::OrderedMap<std::string, PMProvider>;

    static engine::Handle<PMProvidersManager> Instance();

    void Initialize(engine::Handle<engine::SceneObject> parent, engine::Handle<PMBannersMechanism> banners,
                    engine::Handle<PlatformPluginManager> platform);
    void PluginManagerIsStarted(); // a configuration has been applied

    // Asking for a partner that only has a record starts it; the answer is none until that is done. Who only
    // wants to look walks over Started().
    engine::Handle<IProvider> operator[](const std::string& tag);
    bool ContainsKey(const std::string& tag);

    // One adapter may stand under several tags. The first to take a tag keeps it.
    void Add(const std::string& tag, engine::Handle<IProvider> provider);

    const Providers& Started() const { return providers; }
    const Records& ProvidersData() const { return records; }
    // It has no record of its own: it is another name, or a partner that code has made.
    static bool IsAlternativeTag(const std::string& tag);

    void ExcludeProvider(const std::string& tag);
    void ExcludeAdProvider(const std::string& tag);
    void ExcludeVideoProvider(const std::string& tag);
    void ExcludeBannerProvider(const std::string& tag);

    void SetUserId(const std::string& userId);

    // Tells each partner what the player agrees to now, and starts those that have waited for it.
    void ConsentChange();

private:
    void LoadRecords();
    void FollowConsents();
    void SortWaiting();
    void Queue(const std::string& tag, PMProvider& record);
    void StartQueued();
    engine::Routine StartOneByOne();
    bool IsQuietMoment(float lowestRate) const;
    std::optional<std::string> TakeNext(Texts& list);
    void HoldBack(Texts& list);

    engine::Handle<PMBannersMechanism> banners;
    engine::Handle<PlatformPluginManager> platform;
    Providers providers;
    Records records;
    Texts toStart; // tags of those that start by themselves
    Texts waiting; // tags of those that were asked for
    Texts queue;   // tags in the order in which the waiting ones start
    engine::RunningRoutine starting;
    engine::Subscription consents;
};

} // namespace PM
