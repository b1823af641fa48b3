/*
 * Picks the culture of the active language, or the device's when there is no localization service
 * or no language is active in it.
 */
#include "framework/ui/localization/PlayersCulture.h"

#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/localization/ILanguage.h"

namespace Nembrio::Localization {

engine::Culture PlayersCulture() {
    engine::Ref<ILanguage> language = Core::Localization() ? Core::Localization()->ActiveLanguage() : nullptr;
    return language ? language->CultureInfo() : engine::Culture::Device();
}

} // namespace Nembrio::Localization
