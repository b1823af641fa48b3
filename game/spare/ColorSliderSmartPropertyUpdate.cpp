/*
 * Listens to a temporary boolean property and gives the image one of two colours according to each
 * new value.
 */
#include "game/spare/ColorSliderSmartPropertyUpdate.h"

#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"

namespace Lotmark {

DESCRIBE(ColorSliderSmartPropertyUpdate) {
    c.Base<engine::Component>().FIELD(editedColor).FIELD(smartPropertyKey);
    c.FIELD(sliderFillConditionNotMetColor).FIELD(sliderFillConditionMetColor);
}

void ColorSliderSmartPropertyUpdate::OnCreated() {
    // The key is read once, here, so it must be set before creation; changing it later doesn't
    // change the flag that is watched.
    auto flag = Core::Data()->GetTemporaryProperty<bool>(smartPropertyKey);
    flag->ValueChanged.Add(this, &ColorSliderSmartPropertyUpdate::Tint);
}

void ColorSliderSmartPropertyUpdate::Tint(const bool& isMet) {
    editedColor->SetColor(isMet ? sliderFillConditionMetColor : sliderFillConditionNotMetColor);
}

} // namespace Lotmark
