#pragma once

#include "engine/scene/Component.h"
#include "framework/core/services/ITarselHostService.h"

namespace Nembrio::Orvane {

// Hands the engine's hooks on to the events of the host service, and carries its routines.
class HostTarsel final : public engine::Component {
    DESCRIBED(HostTarsel)

public:
    engine::Handle<ITarselHostService> service;

    void OnFrame() override { Raise(service->Update, "Update"); }
    void OnLateFrame() override { Raise(service->LateUpdate, "LateUpdate"); }
    void OnPaused(bool isPaused) override { service->ApplicationPause.Raise(isPaused); }
    void OnFocus(bool hasFocus) override { service->ApplicationFocus.Raise(hasFocus); }
    void OnQuitting() override { service->ApplicationQuit.Raise(); }
    void OnDisabled() override { service->Disable.Raise(); }

private:
    void Raise(const engine::Event<>& event, const char* name);
};

} // namespace Nembrio::Orvane
