#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/EventHandler.h"

namespace PM {

class PMInteractiveIconController;
class VelkanAnimationPMGUI;

// Lets the pointer press a promoted game's icon in the world. It sits beside the collider, below the icon's
// object.
class PMSceneInteractiveIconButton : public engine::Component, public engine::EventHandler {
    DESCRIBED(PMSceneInteractiveIconButton)

public:
    enum class PushStatus : std::int32_t { ButtonReleased = 0, ButtonPushed = 1, ButtonPushedOverIcon = 2 };
    PushStatus pushStatus = PushStatus::ButtonReleased;

    void OnCreated() override;
    void OnPointerDown(engine::PointerEvent&) override;
    void OnPointerUp(engine::PointerEvent&) override;
    void OnPointerEnter(engine::PointerEvent&) override;
    void OnPointerExit(engine::PointerEvent&) override;
    void OnPointerClick(engine::PointerEvent&) override;

private:
    bool IsReady() const; // there is an icon, and it takes presses
    void Push();
    void Release();
    bool IsMoving() const;

    engine::Handle<PMInteractiveIconController> controller; // on the object above
    engine::Handle<VelkanAnimationPMGUI> animationObject;
    int lastAnimationId = -1;
};

} // namespace PM
