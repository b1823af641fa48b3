#pragma once

#include "framework/ui/localization/Label.h"

namespace Lotmark {

// Opens the window of its key; the debug panel has one for each window.
class OpenWindowButton final : public engine::Component {
    DESCRIBED(OpenWindowButton)

public:
    std::string key;
    engine::Handle<Nembrio::UI::Label> label;

    void Init(const std::string& keyid);
    void Open();
};

} // namespace Lotmark
