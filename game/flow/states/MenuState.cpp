/*
 * Turns the sound back on when the state becomes active, puts its unloading off by one frame, and
 * offers a back request to the focused window first. Only when that window handles no such
 * requests does the base state get it.
 */
#include "game/flow/states/MenuState.h"

#include "engine/audio/AudioListener.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IUIService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MenuState) {
    c.Base<Nembrio::States::State>();
}

void MenuState::BecameActive(const Ref<State>& previousActiveState) {
    State::BecameActive(previousActiveState);
    Core::Audio()->SetMute(false);
    AudioListener::SetPaused(false);
}

Routine MenuState::ProcessUnload(Ref<State> loadedState) {
    co_await NextFrame();
    co_await State::ProcessUnload(loadedState);
}

void MenuState::ProcessBackRequest() {
    auto handler = As<Nembrio::UI::IBackRequestHandler>(Core::UI()->GetCurrentFocusedWindow());
    if (handler) return handler->ProcessBackRequest();
    State::ProcessBackRequest();
}

} // namespace Lotmark
