#pragma once

#include "framework/core/services/IPluginsService.h"

namespace Nembrio::Plugins {

// Consent as the plug-ins used to keep it. Nothing implements it: see `Privacy::IConsentService`.
class IPrivacy : public IPlugin {
public:
    enum class ConsentType : std::int32_t { Analytics = 0, Iaps = 1, Multiplayer = 2, Advertisements = 3 };

    engine::Event<bool> ConsentForMultiplayerEvent;
    engine::Event<> ConsentsReadyEvent;

    virtual bool ConsentsReady() const = 0;
    virtual bool HasConsent(ConsentType type) const = 0;
    virtual void ShowConsent(ConsentType type) = 0;
};

} // namespace Nembrio::Plugins
