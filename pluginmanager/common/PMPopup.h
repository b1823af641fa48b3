#pragma once

#include "engine/device/Dialogs.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// Asks the player something. What is returned is the answer to this question alone; PMPopupManager tells
// everybody of all.
class PMPopup {
public:
    static engine::Answer<engine::AlertAnswer>
    ShowNativePopup(const std::string& title, const std::string& message, const Texts& buttons);
    static engine::Answer<std::optional<std::string>>
    ShowNativePrompt(const std::string& title, const std::string& message, const std::string& placeholder,
                     const Texts& buttons = {}, bool autocomplete = false);
};

} // namespace PM
