#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace Nembrio::Effects {
class Effect;
}

namespace Nembrio::UI {
class Label;
class ProgressBar;
} // namespace Nembrio::UI

namespace Lotmark {

class LotmarkMission;

// The medal that a run has earned.
class UIMissionMedal final : public engine::Component {
    DESCRIBED(UIMissionMedal)

public:
    // By the number of challenges won.
    std::vector<engine::Ref<engine::Sprite>> trophiesIcons;
    std::vector<std::string> trophiesText; // keys
    engine::Handle<engine::Image> image;
    engine::Handle<Nembrio::UI::Label> trophyText;
    engine::Handle<engine::SceneObject> rays; // behind a medal that was won
    engine::Handle<Nembrio::Effects::Effect> landing;

    void SetProgress(const LotmarkMission& mission);
    void Land(bool isWon);
};

// A bar that runs up through the medals as far as a run has come, with the last one reached on its end.
class UIMissionProgressSlider final : public engine::Component {
    DESCRIBED(UIMissionProgressSlider)

public:
    engine::Handle<Nembrio::UI::ProgressBar> slider;
    engine::Handle<engine::Image> sliderHandle;
    std::vector<engine::Ref<engine::Sprite>> trophies; // by the number of challenges won

    float Progress() const { return progress; } // in challenges
    void SetProgress(const LotmarkMission& mission);
    void StartProgress(); // takes a second

    void OnFrame() override;

private:
    void ShowValue(float value);

    float progress = 0;
    float fraction = 1; // of the way that the bar has run
};

} // namespace Lotmark
