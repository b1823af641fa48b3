#pragma once

#include "engine/base/Bytes.h"
#include "engine/device/Dialogs.h"

namespace engine {

// Dialogs that the player sees: outside screens made from the templates in content/device.
class ScreenDialogs : public Dialogs {
public:
    Answer<AlertAnswer> Alert(std::string title, std::string text, std::vector<std::string> buttons) override;
    Answer<std::optional<std::string>> Prompt(std::string title, std::string text, std::string placeholder,
                                              std::string accept, std::string cancel) override;
    Answer<> Notice(PrivacyNotice notice) override;

    // An alert that also shows a picture file, if there is one.
    static Answer<AlertAnswer> SharePanel(std::string title, std::string text,
                                          std::vector<std::string> buttons, std::optional<Bytes> picture);
};

} // namespace engine
