#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
class ProgressBar;
} // namespace Nembrio::UI
namespace Lotmark {
class Indicator;
class SlideInEffect;
} // namespace Lotmark

namespace Milestones {

class BaseMilestone;

// The current milestone in the HUD. It folds to a tab, which bears a badge when there is something to claim.
class SideMilestonesPanel final : public engine::Component {
    DESCRIBED(SideMilestonesPanel)

public:
    bool isHidden = false; // folded
    engine::Handle<Nembrio::UI::Label> milestoneDescription, progressLabel, level;
    engine::Handle<Nembrio::UI::ProgressBar> progressBar;
    engine::Handle<Lotmark::SlideInEffect> effect, mainEffect; // of the tab, and of basePanel
    engine::Handle<engine::SceneObject> arrowIn, arrowOut;     // may be none
    engine::Handle<engine::SceneObject> claimPanel, progressPanel, basePanel, mainIcon;
    engine::Handle<Lotmark::Indicator> indicator;

    void Initialize(); // whenever the HUD is about to show
    void Populate();
    void Show();
    void Hide();
    void ToggleVisibility() { isHidden ? Show() : Hide(); }
    void ShowMilestonesWindow(); // only for a finished one

    void OnFrame() override;

private:
    void FollowLevel(); // it belongs to the open world, once the lessons are over
    void Fold(bool folded);
    void SwitchOffBase() { basePanel->SetActive(false); }

    engine::Handle<BaseMilestone> milestone; // none after the last
    float lastProgress = -1;
    engine::Subscription languages, units, levels, lessons;
};

} // namespace Milestones
