#pragma once

#include "engine/base/OnlyOne.h"
#include "engine/scene/Component.h"

namespace Nembrio::UI {
class IWindow;
}

namespace Lotmark {

// Keeps effects silent behind windows such as the loading screen. It leaves the player's settings alone, and
// sounds still start meanwhile.
class MuteAudioSystem final : public engine::Component, public engine::OnlyOne<MuteAudioSystem> {
    DESCRIBED(MuteAudioSystem)

public:
    inline static engine::Event<> SFXMuted;
    inline static engine::Event<> SFXUnmuted;

    static engine::Handle<MuteAudioSystem> Instance(); // made on first use

    static void AddWindow(engine::Handle<Nembrio::UI::IWindow> window); // while enabled, it holds the mute
    static void MuteSFX();
    static void TryUnmuteSFX();
    static bool CanBeUnmuted();

    void OnFrame() override;

private:
    std::vector<engine::Handle<Nembrio::UI::IWindow>> windows;
    bool isMuted = false;
    float gain = 1;
};

} // namespace Lotmark
