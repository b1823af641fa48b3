#pragma once

#include "game/ui/windows/RectGroup.h"
#include "game/ui/windows/ResourcePathConfig.h"

namespace Lotmark {

// A look of messages.
struct MessageStyle {
    std::string key = "Default";
    std::string styleTemplatePath; // its root has a MessageLabel
    int messageElementPool = 1;    // how many can be on the screen together
};

// A kind of message: its look and its place.
struct PredefinedMessage {
    std::string key = "Default";
    std::string style; // of the same name, because a message that had to wait is known only by its style
    std::string rectGroup;
};

// The kinds of messages. A feature appends its own from a *.extend.json.
class UIMessagesConfig final : public ResourcePathConfig {
    DESCRIBED(UIMessagesConfig)

public:
    static constexpr const char* configKey = "uiMessages";

    std::string Key() const override { return configKey; }

    // By key in any case; an unknown one gives the default.
    MessageStyle TryGetStyle(std::string_view styleKey) const;
    RectGroup TryGetRectGroup(std::string_view name) const;
    PredefinedMessage TryGetPredefinedMessage(std::string_view predefineMessageKey) const; // and an error

    std::string messageWindowTemplate;
    std::string defaultStyle;
    std::vector<MessageStyle> styles;
    std::string defaultRectGroup;
    std::vector<RectGroup> rectGroups;
    std::string defaultPredefinedMessage;
    std::vector<PredefinedMessage> predefinedMessages;
};

} // namespace Lotmark
