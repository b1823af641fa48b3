#include "pluginmanager/common/PMPopup.h"

namespace PM {

using namespace engine;

Answer<AlertAnswer> PMPopup::ShowNativePopup(const std::string&, const std::string&, const Texts&) {
    return Answer<AlertAnswer>::Given({});
}

Answer<std::optional<std::string>> PMPopup::ShowNativePrompt(const std::string&, const std::string&,
                                                             const std::string&, const Texts&, bool) {
    return Answer<std::optional<std::string>>::Given({});
}

} // namespace PM
