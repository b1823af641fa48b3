#pragma once

#include "engine/base/OrderedMap.h"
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

private:
    Providers providers;
    Records records;
};

} // namespace PM
