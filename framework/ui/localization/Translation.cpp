#include "framework/ui/localization/Translation.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"

namespace Nembrio::Localization {

using namespace engine;

std::string FillIn(std::string_view pattern, const std::vector<std::string>& values) {
    std::vector<FormatArgument> arguments(values.begin(), values.end());
    std::string text;
    FormatTo(text, Culture::Invariant(), pattern, arguments);
    return text;
}

std::string Translate(std::string_view text, bool isKey, const std::vector<std::string>& parameters) {
    if (!isKey) return parameters.empty() ? std::string(text) : FillIn(text, parameters);
    const Ref<ILocalizationService>& service = Core::Localization();
    if (!service) return std::string(text);
    return parameters.empty() ? service->GetString(text) : service->GetStringFormat(text, parameters);
}

std::string Labelled(const std::string& label, const std::string& value) {
    return Translate("labelled", true, {label, value});
}

std::string Listed(const std::vector<std::string>& texts) {
    std::string list;
    for (const std::string& text : texts)
        list = list.empty() ? text : Translate("listed", true, {list, text});
    return list;
}

} // namespace Nembrio::Localization
