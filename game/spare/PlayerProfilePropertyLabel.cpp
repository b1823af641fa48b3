/*
 * Shows a configured profile property as a pair of labels, its display name and its saved value.
 * SetLabelProperty has to come before SetLabel, which reads the type name, the key and the display
 * text that it stores.
 */
#include "game/spare/PlayerProfilePropertyLabel.h"

#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "framework/ui/localization/Label.h"
#include "game/player/profile/PlayerProfileConfigNode.h"

#include <algorithm>

namespace Lotmark {

using namespace engine;

DESCRIBE(PlayerProfilePropertyLabel) {
    c.Base<PropertyLabel>().FIELD(keyLabel).FIELD(valueLabel).FIELD(display).FIELD(configPropertyLabel);
}

void PlayerProfilePropertyLabel::SetLabelProperty(Ref<ConfigPropertyLabel> property) {
    configPropertyLabel = std::move(property);
    // Read through the field, since the argument was moved from above. The property must not be
    // null.
    propertyKey = configPropertyLabel->propertyKey;
    display = configPropertyLabel->propertyDisplayString;
}

void PlayerProfilePropertyLabel::SetLabel() {
    static constexpr std::string_view knownTypes[] = {"String", "Boolean", "Int32", "Single"};
    keyLabel->SetTextDirectly(display);
    const std::string& typeName = configPropertyLabel->dataType;
    // Cuts off the namespace: "System.Int32" becomes "Int32". Without a dot, rfind gives npos,
    // adding 1 wraps to 0, and the whole name is compared.
    auto type = std::ranges::find(knownTypes, std::string_view(typeName).substr(typeName.rfind('.') + 1));
    // For an unknown type the key label is already set, but the value label stays as it was.
    if (type == std::end(knownTypes))
        return Nembrio::Log::InfoFormat(
            "PlayerProfilePropertyLabel.SetLabel.GetType({0}) is null, returning null", typeName);
    Nembrio::Log::InfoFormat("PlayerProfilePropertyLabel.SetLabel.GetType({0})={1}", typeName, *type);

    // Read as a string whatever the type name says.
    auto saved =
        Core::Data()->GetProperty<std::string>(propertyKey, "", Core::Data()->DefaultLocalContainerKey());
    // This writes to the property itself, so the text is more than a display default.
    if (saved->Value().empty()) saved->SetValue("NewValue");
    valueLabel->SetTextDirectly(saved->Value());
}

} // namespace Lotmark
