#include "framework/ui/spare/LocalizationCommands.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ILocalizationService.h"

namespace Nembrio::Localization {

using namespace engine;

DESCRIBE(LanguageParam) {
    c.Base<Events::EventParameterComponent>().FIELD(language);
}
DESCRIBE(LocalizationCommands) {
    c.METHOD(SetActiveLanguage);
}
DESCRIBE(LocaleCommands) {
    c.METHOD(SetActiveLanguage);
}

void LocalizationCommands::SetActiveLanguage(Handle<LanguageParam> parameter) {
    Core::Localization()->SetActiveLanguage(parameter->language);
}

void LocaleCommands::SetActiveLanguage(Handle<LanguageParam> parameter) {
    Log::Warning(
        "LocaleCommands is obsolete and will be removed in the future. Use LocalizationCommands instead.");
    LocalizationCommands::SetActiveLanguage(parameter);
}

} // namespace Nembrio::Localization
