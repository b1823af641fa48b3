/*
 * Keeps an index into a list of parts in step with a label and a saved part id. SetParts comes
 * first: it fills the list and finds the index of the saved id. Stepping then moves the index,
 * shows the part and saves it at once.
 */
#include "game/spare/UIPartElement.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/ui/localization/Label.h"
#include "game/vehicles/setup/VehicleItem.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(UIPartElement) {
    c.Base<Component>().FIELD(partName).FIELD(noneParam).METHOD(NextPart).METHOD(PreviousPart);
}

// Saves nothing: a list that lacks the saved part must not erase it.
void UIPartElement::SetParts(const std::string& installedPartKey,
                             std::vector<Ref<Kordyn::VehicleItem>> parts) {
    vehicleParts = std::move(parts);
    installedPart = Core::Data()->GetProperty<std::string>(installedPartKey);
    auto saved = std::ranges::find_if(vehicleParts,
                                      [&](const auto& part) { return part->id == installedPart->Value(); });
    // An id that isn't in the list shows as no part, while the saved value stays.
    vehiclePartIndex = saved == vehicleParts.end() ? none : int(saved - vehicleParts.begin());
    ShowPart();
}

void UIPartElement::UpdatePart() {
    ShowPart();
    // There is no property to write to before SetParts; no part is saved as an empty id.
    if (installedPart)
        installedPart->SetValue(vehiclePartIndex == none ? "" : vehicleParts[vehiclePartIndex]->id);
}

void UIPartElement::Step(int by) {
    // Stops at both ends instead of wrapping round: three parts allow -1 to 2, and an empty list
    // allows only -1.
    vehiclePartIndex = std::clamp(vehiclePartIndex + by, none, int(vehicleParts.size()) - 1);
    UpdatePart();
}

void UIPartElement::ShowPart() {
    partName->SetText(vehiclePartIndex == none ? noneParam
                                               : vehicleParts[vehiclePartIndex]->DisplayNameKey());
}

} // namespace Lotmark::Garage
