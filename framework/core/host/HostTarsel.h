#pragma once

#include "engine/scene/Component.h"
#include "framework/core/services/ITarselHostService.h"

namespace Nembrio::Orvane {

// Hands the engine's hooks on to the events of the host service, and carries its routines.
class HostTarsel final : public engine::Component {
    DESCRIBED(HostTarsel)

public:
    engine::Handle<ITarselHostService> service;

    void OnFrame() override { service->Update.Raise(); }
    void OnLateFrame() override { service->LateUpdate.Raise(); }
    void OnPaused(bool isPaused) override { service->ApplicationPause.Raise(isPaused); }
    void OnFocus(bool hasFocus) override { service->ApplicationFocus.Raise(hasFocus); }
    void OnQuitting() override { service->ApplicationQuit.Raise(); }
    void OnDisabled() override { service->Disable.Raise(); }
};

} // namespace Nembrio::Orvane
