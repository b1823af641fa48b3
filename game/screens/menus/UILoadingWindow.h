#pragma once

#include "engine/base/Color.h"
#include "framework/ui/audio/SoundType.h"
#include "framework/ui/dialogs/LoadingWindow.h"

namespace engine {
class Image;
}
namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// The game's loading window. Only the end of the loading lifts it, and no effect is heard behind it.
class UILoadingWindow final : public Nembrio::UI::LoadingWindow, public Nembrio::UI::IBackRequestHandler {
    DESCRIBED(UILoadingWindow)

public:
    engine::Color loadingColor;
    engine::Handle<Nembrio::UI::Label> loading; // its text takes the dots as its parameter
    engine::Handle<engine::Image> background;
    float dotChangeDuration = 0.3f; // real seconds
    Nembrio::Audio::SoundType audioType = Nembrio::Audio::SoundType::Sfx;

    // Of `audioType`. The player's volume stays as he set it.
    void MuteSFX();
    void UnmuteSFX();

    int RenderLayer() const override { return 5; } // above popups and messages
    void ProcessBackRequest() override {}

protected:
    void Initialize() override;
    void OnWillShow() override;
    void OnShown() override;
    void OnHidden() override;

private:
    void KeepPlaceOfWord();
    void MoveDots();

    int dots = 0;
    double lastTime = 0; // real time of their last change
    engine::Subscription moving;
};

} // namespace Lotmark
