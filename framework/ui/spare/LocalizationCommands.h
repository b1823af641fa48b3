#pragma once

#include "framework/core/events/EventParameterComponent.h"

namespace Nembrio::Localization {

// Names a language for a call.
class LanguageParam : public Events::EventParameterComponent {
    DESCRIBED(LanguageParam)

public:
    std::string language;
};

// For the events of controls:
// <call class="Nembrio.Localization.LocalizationCommands" method="SetActiveLanguage" object="."/>
class LocalizationCommands {
public:
    static void SetActiveLanguage(engine::Handle<LanguageParam> parameter);
};

// The former name of LocalizationCommands; it warns.
class LocaleCommands {
public:
    static void SetActiveLanguage(engine::Handle<LanguageParam> parameter);
};

} // namespace Nembrio::Localization
