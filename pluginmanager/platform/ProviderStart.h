#pragma once

#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/config/PMProvider.h"

namespace PM {

// Makes the adapters of partners, tells each the player's consent before it starts, and joins its events to
// those of the plug-in manager.
class ProviderStart : public engine::Component {
    DESCRIBED(ProviderStart)

public:
    // None when the record is blocked, its class is no adapter or a key is missing.
    engine::Handle<IProvider> InitProvider(const std::string& tag, const PMProvider& record);
    static void TryManualInitProvider(const std::string& tag);
    void InitCrossPromoMechanism();
};

} // namespace PM
