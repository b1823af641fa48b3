#pragma once

#include "framework/ui/windows/StandardWindow.h"
#include "game/garage/customizing/PartType.h"

namespace engine {
class Image;
}

namespace Lotmark::Customization {

class CarCustomizer;
class ColorPicker;
class CompatibilePart;

// The colours of the car at the work place, and a button for each kind of part of which it has a choice.
class CarCustomizePanel final : public Nembrio::UI::StandardWindow {
    DESCRIBED(CarCustomizePanel)

public:
    engine::Handle<ColorPicker> colorPicker; // none: the first one below
    std::vector<engine::Handle<CompatibilePart>> parts;
    std::string paintSoundKey;

    static void SetCustomizeState();

    engine::Handle<CompatibilePart> GetPart(PartType type) const; // the first button of that type, or none
    void ShowHoods() { ShowParts(PartType::HOOD); }
    void ShowFrontBumpers() { ShowParts(PartType::FRONT_BUMPER); }
    void ShowRearBumpers() { ShowParts(PartType::REAR_BUMPER); }
    void ShowRims() { ShowParts(PartType::RIMS); }
    void ShowSkirts() { ShowParts(PartType::SKIRTS); }
    void ShowExhausts() { ShowParts(PartType::EXHAUST); }
    void ShowSpoilers() { ShowParts(PartType::SPOILER); }
    void ShowDecals() {}                                  // nothing draws them
    void CopySprite(engine::Handle<engine::Image> image); // as the icon of the part window

protected:
    void OnWillShow() override;
    void OnWillHide() override;

private:
    void ShowPalette();
    void ShowPartButtons();
    void ShowParts(PartType type);
    void PaintBody();

    engine::Handle<CarCustomizer> customizer;
    engine::Subscription colorChanges;
};

} // namespace Lotmark::Customization
