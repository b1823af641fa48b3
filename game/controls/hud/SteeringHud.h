#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/ui/windows/HudWindow.h"
#include "game/controls/SteeringSetup.h"

namespace Steering::UI {

// Holds the controls of the chosen steering type, and saves where the player has dragged them.
class SteeringHud : public Nembrio::UI::HudWindow {
    DESCRIBED(SteeringHud)

public:
    engine::Handle<engine::RectTransform> controls; // their parent; inactive while keys or gamepad drive

    void RebuildUI();

    bool ControlExists(std::string_view partOfName) const;
    template <class T>
    bool ControlExists() const {
        return std::ranges::any_of(usedControls, [](const Used& used) {
            return used.object && used.object->template GetBelow<T>(true);
        });
    }

    static void WriteToRectTransform(engine::SceneObject& object, const RectTransformData& data);
    static std::optional<RectTransformData> ReadFromRectTransform(const engine::SceneObject& object);

    void OnRectSizeChanged() override;

protected:
    void Initialize() override;
    void OnWillShow() override;
    void OnHidden() override;

private:
    struct Used {
        std::string path; // of its template
        engine::Handle<engine::SceneObject> object;
    };

    void ShowControlsInUse();
    void LayOut(const SteeringTypeGroup& group);
    engine::Handle<engine::SceneObject> Spawn(const std::string& path, const std::string& name);
    void OnStartDraggableUI(const bool& started);
    void ReadLayoutInto(SteeringTypeGroup& personal, const SteeringTypeGroup* configured) const;

    std::vector<Used> usedControls;
    engine::Ref<Nembrio::SmartProperty<bool>> isEndAnimationPlaying;
    bool isUp = false; // from the start of a show to the end of a hide
};

} // namespace Steering::UI
