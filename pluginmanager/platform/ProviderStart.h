#pragma once

#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/config/PMProvider.h"

namespace PM {

class PlatformPluginManager;

// Makes the adapters of partners, tells each the player's consent before it starts, and joins its events to
// those of the plug-in manager.
class ProviderStart : public engine::Component {
    DESCRIBED(ProviderStart)

public:
    // None when the record is blocked or excluded, its class is no adapter, all its adverts are off or it
    // only reports. A key without a value ends the game after a message, unless the configuration forbids
    // that.
    engine::Handle<IProvider> InitProvider(const std::string& tag, const PMProvider& record);
    // Once the player has agreed to his identifier.
    static void TryManualInitProvider(const std::string& tag);
    void InitCrossPromoMechanism(); // nothing when it is there, or was taken out

    // To be called once for each adapter, whoever has made it. By its contracts it says what it may raise.
    void Join(engine::Handle<IProvider> provider, const std::string& tag);

private:
    PlatformPluginManager& Platform() const;
    engine::Handle<IProvider> Make(const std::string& className);
    Texts ValuesOf(const Texts& keys);
    void QuitAppWhenMissingPlistKey(const std::string& missingKey);
    void JoinInterstitials(engine::Handle<IProvider> provider, const std::string& tag);
    void JoinVideos(engine::Handle<IProvider> provider);
    void Register(const std::string& tag, engine::Handle<IProvider> provider);
};

} // namespace PM
