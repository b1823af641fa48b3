/*
 * Sets a toggle from a saved setting each time it is enabled, by comparing the setting with the
 * wanted value of the chosen type.
 */
#include "game/ui/controls/SmartToggle.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SmartPropDataType) {
    c.VALUE(stringType).VALUE(boolType);
}
DESCRIBE(SmartToggle) {
    c.Base<Nembrio::UI::Toggle>();
    c.FIELD(type).FIELD(propertyKey).FIELD(propertyValueString).FIELD(propertyValueBool);
}

void SmartToggle::OnEnabled() {
    Toggle::OnEnabled();
    // Without a key the toggle keeps its state.
    if (!propertyKey.empty()) SetIsOn(HasItsValue());
}

bool SmartToggle::HasItsValue() const {
    const std::string& local = Core::Data()->DefaultLocalContainerKey();
    // A setting that was never saved reads as false, or as an empty string below, so a toggle that
    // wants exactly that value comes up on.
    if (type == SmartPropDataType::boolType)
        return Core::Data()->GetProperty<bool>(propertyKey, false, local)->Value() == propertyValueBool;
    return Core::Data()->GetProperty<std::string>(propertyKey, "", local)->Value() == propertyValueString;
}

} // namespace Lotmark
