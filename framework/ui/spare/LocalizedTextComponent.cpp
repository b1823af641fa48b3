#include "framework/ui/spare/LocalizedTextComponent.h"

#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"

namespace Nembrio::Localization {

using namespace engine;

DESCRIBE(LocalizedTextComponent) {
    c.Base<Component, ILanguageChangeObserver>().FIELD(localizedText);
}

void LocalizedTextComponent::OnStarted() {
    Initialize();
    Refresh();
}

void LocalizedTextComponent::Initialize() {
    localizedText->ValueUpdated.Add(this, &LocalizedTextComponent::TextUpdated);
    if (!isRegistered && Core::Localization()) Core::Localization()->RegisterILanguageChangeObserver(this);
}

void LocalizedTextComponent::Deinitialize() {
    if (isRegistered && Core::Localization()) Core::Localization()->UnregisterILanguageChangeObserver(this);
    localizedText->ValueUpdated.Remove(this, &LocalizedTextComponent::TextUpdated);
}

void LocalizedTextComponent::Refresh() {
    localizedText->MarkDirty();
    TextUpdated();
}

} // namespace Nembrio::Localization
