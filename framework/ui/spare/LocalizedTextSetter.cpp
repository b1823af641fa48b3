#include "framework/ui/spare/LocalizedTextSetter.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Localization::Internal {

DESCRIBE(LocalizedTextSetter) {
    c.Formerly("Nembrio.Localization.Internal.LocaleTextSetter").Base<LocalizedTextComponent>();
    c.FIELD(textChanged).FIELD(localizedStringKey);
}

void LocalizedTextSetter::Initialize() {
    if (!localizedStringKey.empty() && Text().Entry().KeyOrText().empty())
        Text().SetLocalizedStringKey(std::exchange(localizedStringKey, ""));
    if (!localizedStringKey.empty()) {
        Log::ErrorFormat(
            &Object(),
            "LocalizedTextSetter contains legacy localization key ({0}), but it cannot be restored "
            "to already filled localizedText ({1}).",
            localizedStringKey, Text().Entry().localizedStringKey);
    }
    LocalizedTextComponent::Initialize();
}

} // namespace Nembrio::Localization::Internal
