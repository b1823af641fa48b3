#pragma once

#include "engine/base/Color.h"
#include "framework/ui/windows/StandardWindow.h"

namespace engine {
class Image;
class Template;
} // namespace engine

namespace Nembrio::Audio {
class SoundParameter;
}

namespace Nembrio::UI {
class Button;
class Label;
} // namespace Nembrio::UI

namespace Lotmark {
class MissingPartsCrate;
}

namespace Lotmark::Garage {
class CustomizePartInfo;
}

namespace Lotmark::Customization {

class CarCustomizer;
class ColorPicker;
class CompatibilePart;

// Tries the parts of one kind on the car, sells them and fits one. Only selecting changes the saved choice.
class UIPartPanel final : public Nembrio::UI::StandardWindow {
    DESCRIBED(UIPartPanel)

public:
    engine::Handle<engine::Image> icon;      // of the kind,
    engine::Handle<Nembrio::UI::Label> text; // and its name
    engine::Handle<Nembrio::UI::Label> partName, goldCost;
    engine::Handle<engine::SceneObject> requiredParts, requiredPartsParent;
    engine::Ref<engine::Template> costSlotTemplate;
    engine::Handle<Nembrio::UI::Button> buyButton, selectButton;
    engine::Handle<engine::SceneObject> fittedNote; // stands in for both buttons; may be none
    std::vector<engine::Handle<engine::Image>> buyButtonSprites;
    engine::Color activeColor = engine::Color::White(), inactiveColor = engine::Color::Grey();
    engine::Handle<ColorPicker> colorPicker;
    engine::Handle<Nembrio::Audio::SoundParameter> craftClip;
    std::string paintSoundKey;
    engine::Handle<MissingPartsCrate> missingPartsCrate; // may be none

    void Open(engine::Handle<CarCustomizer> car, engine::Handle<CompatibilePart> kind);
    void ChangePart(int change); // round the ends
    void BuyCurrentPart();
    void SelectCurrentPart(); // and closes
    void ShowRimColorPicker(std::vector<engine::Color> colors);

protected:
    void Initialize() override;
    void OnWillShow() override;
    void OnWillHide() override;

private:
    engine::Ref<Garage::CustomizePartInfo> CurrentPartInfo() const; // none beyond the catalogue's end
    void DisplayPart();
    void ShowCosts(const Garage::CustomizePartInfo& info);
    void UpdateCar(int partIndex);
    void PaintRims();

    engine::Handle<CarCustomizer> customizer;
    engine::Handle<CompatibilePart> part;
    std::vector<engine::Ref<Garage::CustomizePartInfo>> availableParts; // in the order of the car's choices
    std::vector<engine::Handle<engine::SceneObject>> costSlots;
    int currentPartIndex = 0;  // on show
    int selectedPartIndex = 0; // saved
    engine::Subscription colorChanges;
};

} // namespace Lotmark::Customization
