/*
 * Adds a signed step to a float in the default local container and keeps the result within two
 * limits.
 */
#include "game/common/spare/ChangeValueOnFloatPrefs.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ChangeValueOnFloatPrefs) {
    c.Base<Component, EventHandler>().FIELD(propertyName).FIELD(valueChange).FIELD(minValue).FIELD(maxValue);
}

void ChangeValueOnFloatPrefs::Step() {
    auto number = Core::Data()->GetProperty<float>(propertyName, 0, Core::Data()->DefaultLocalContainerKey());
    // With the default fields 0.95 becomes 1.05 and is cut to 1. std::clamp needs minValue to be
    // no greater than maxValue.
    if (number) number->SetValue(std::clamp(number->Value() + valueChange, minValue, maxValue));
}

} // namespace Lotmark
