#pragma once

#include "framework/ui/windows/StandardWindow.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// The first screen: it leads into the game, to the settings, and out.
class UIStartScreen final : public Nembrio::UI::StandardWindow, public Nembrio::UI::IBackRequestHandler {
    DESCRIBED(UIStartScreen)

public:
    engine::Handle<Nembrio::UI::Label> title;
    engine::Handle<Nembrio::UI::Label> distance;
    engine::Handle<Nembrio::UI::Label> version;

    void Play();
    void ShowExitPopup();
    void ProcessBackRequest() override { ShowExitPopup(); }

    // Whether the way to the wheel passes the first garage by.
    static void SkipGarage(bool skip);
    static void SkipGarageTutorialCheck(bool skip); // not while a lesson takes place there

    // The menu music outlasts this screen, until the loading window has next hidden.
    static void PlayMusic();
    static void StopMusic();

protected:
    void OnWillShow() override;
    void OnElementEnabled() override;

private:
    void ShowDistance();

    inline static std::optional<engine::Subscription> untilLoaded; // while it votes for the music
};

} // namespace Lotmark
