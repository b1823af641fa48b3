#pragma once

#include "framework/ui/windows/HudWindow.h"
#include "game/progression/tutorials/overlays/InputFence.h"
#include "game/progression/tutorials/overlays/TutorialHint.h"

namespace Lotmark {
class BlockRequestBack;
}

namespace Tutorials {

class Spotlight;

// Holds the overlays of the game's tutorials, over all other windows. Of those that run it shows the first
// whose target can be pressed, so a step may also name the hints that lead back to its own.
class TutorialHintsWindow final : public Nembrio::UI::HudWindow {
    DESCRIBED(TutorialHintsWindow)

public:
    engine::Handle<Spotlight> spotlight;
    engine::Handle<Lotmark::BlockRequestBack> backKey; // enabled while it blocks; ends in AnswerBackKey
    float patience = 1.5f; // seconds that it goes on blocking while a target is on its way

    engine::Handle<TutorialHint> ShownHint() const { return shown; }
    bool IsBlocking() const;
    void AnswerBackKey();

    void OnLateFrame() override;
    void OnDisabled() override;

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    void ShowWhileNeeded();
    void ChooseHint();
    void Follow(engine::Handle<TutorialHint> hint, TutorialHint::Controls found);
    static void SelectFirst(const TutorialHint& hint, const TutorialHint::Controls& found);
    void Block();
    void LetGo();

    std::vector<engine::Handle<TutorialHint>> hints;
    engine::Handle<TutorialHint> shown;
    TutorialHint::Controls controls, alsoUsable; // of its target, and beside it
    std::vector<engine::Subscription> presses;
    float waited = 0; // seconds without a target
    InputFence fence;
    engine::Subscription watching;
};

} // namespace Tutorials
