#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
}
namespace Nembrio::UI {
class Button;
}

namespace Tutorials {

// A piece of a screen that a step switches on by its id. While it holds control its children show, and the
// things that it lists are locked, dimmed, hidden or shine. It holds control while it is enabled and its id
// is active, so a step may begin one that comes only later.
class TutorialOverlay final : public engine::Component {
    DESCRIBED(TutorialOverlay)

public:
    using Buttons = std::vector<engine::Handle<Nembrio::UI::Button>>;
    using Objects = std::vector<engine::Handle<engine::SceneObject>>;

    std::string ID;
    bool finishOnDisable = false;
    bool keepObjectsDisabled = false; // also after it has let go
    Buttons closeOverlayButtons;
    Buttons blockedButtons;
    Objects blockedImages; // with all graphics below them
    Objects disabledObjects;
    std::vector<engine::Handle<engine::Image>> UIAnimationsToPlay; // these shine

    engine::Event<> onFinished;
    inline static engine::Event<const std::string&> onOverlayCompleted; // of any, with its id

    static void SetOverlayActive(const std::string& id, bool state);
    static bool GetOverlayActive(const std::string& id);
    static bool IsAnyActive() { return !overlaysActive.empty(); }

    bool HoldsControl() const { return holdsControl; }
    void BeginOverlay();
    void StopOverlay();
    void FinishOverlay();
    void EnableControlOverUIObjects(bool state); // letting go puts back what it found

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void TakeControl();
    void Dim(engine::SceneObject& object);

    inline static std::vector<std::string> overlaysActive;

    bool holdsControl = false;
    Objects childObjects;
    std::vector<engine::Subscription> closing;
    std::vector<std::function<void()>> undoing;
};

} // namespace Tutorials
