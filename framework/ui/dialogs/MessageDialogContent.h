#pragma once

#include "framework/ui/localization/LocalizedText.h"

#include <optional>

namespace Nembrio::UI {

// What a message dialog says. A text that is none or empty hides its label.
struct MessageDialogContent {
    using Text = engine::Ref<Localization::LocalizedText>;

    Text titleContent = engine::Make<Localization::LocalizedText>();
    Text textContent = engine::Make<Localization::LocalizedText>();
    std::optional<std::vector<Text>> buttonsContent; // none: the buttons of the dialog's template
    int buttonToPressWhenHiding = 0;                 // the answer when it hides without a press
};

} // namespace Nembrio::UI
