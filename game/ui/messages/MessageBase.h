#pragma once

#include "engine/base/Vector3.h"
#include "framework/core/properties/SmartProperty.h"
#include "game/ui/messages/UIMessagesConfig.h"

#include <optional>

namespace engine {
class Sprite;
}
namespace Nembrio::Networking {
class IPlayer;
}
namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class LotmarkMission;

// The key of a text or a raw one, with its parameters.
struct TextParams {
    bool isLocalized = false;
    std::string text;
    std::vector<std::string> textParams;

    void ShowIn(Nembrio::UI::Label& label) const;
};

// A short text that appears over the game: see MessagesWindow.
class MessageBase {
public:
    using Strings = std::vector<std::string>;

    MessageBase() = default;
    explicit MessageBase(std::string rawText) { SetTextDirectly(std::move(rawText)); }
    virtual ~MessageBase() = default;

    void SetText(std::string key, Strings textParams = {}) {
        text = {true, std::move(key), std::move(textParams)};
    }
    void SetTextDirectly(std::string rawText, Strings textParams = {}) {
        text = {false, std::move(rawText), std::move(textParams)};
    }
    const TextParams& Text() const { return text; }
    const std::string& TextValue() const { return text.text; }
    const Strings& Params() const { return text.textParams; }

    TextParams text;
    int priority = 0;                        // it displaces lower ones in its rect group
    engine::Delegate<void()> OnFinished;     // once, when it leaves the screen
    std::optional<engine::Vector3> position; // in place of the rect group's
    std::optional<float> duration;           // seconds for which it holds back other throttled messages
    std::optional<float> textAnimationTime;  // these two are for labels that want them
    bool isModal = false;
    int sender = 0; // the other player who has caused it: one of a kind waits, and goes with him

    // The window sets these.
    MessageStyle style;
    RectGroup rectGroup;
    std::string chosenRectGroup; // in place of the predefined message's; empty: none
    int index = 0;               // of its label among those of the style
    bool skipQueueCheck = false; // it was taken off by force, and no waiting message follows it
};

// A message with a header.
class MessageInfo : public MessageBase {
public:
    MessageInfo() = default;
    MessageInfo(std::string rawHeader, std::string rawText);

    void SetHeader(std::string key, Strings textParams = {}) {
        header = {true, std::move(key), std::move(textParams)};
    }
    void SetHeaderDirectly(std::string rawText, Strings textParams = {}) {
        header = {false, std::move(rawText), std::move(textParams)};
    }
    const std::string& HeaderText() const { return header.text; }
    const Strings& HeaderParams() const { return header.textParams; }

    TextParams header;
};

// Points won or lost, and why.
class MessagePoints : public MessageInfo {
public:
    MessagePoints() = default;
    MessagePoints(int number, std::string rawHeader, std::string rawText);

    std::string points;
    engine::Ref<engine::Sprite> symbol; // of what they were for; may be none
};

// A message that follows a changing text.
class UpdatingBase : public MessageBase {
public:
    UpdatingBase(); // the shared one of counters
    explicit UpdatingBase(engine::Ref<Nembrio::SmartProperty<std::string>> followed);

    engine::Ref<Nembrio::SmartProperty<std::string>> updatingText;
};

// An invitation to another player's mission.
class JoinMessageBase : public MessageBase {
public:
    JoinMessageBase() = default;
    JoinMessageBase(std::string rawText, engine::Ref<LotmarkMission> mission,
                    engine::Ref<Nembrio::Networking::IPlayer> player)
        : MessageBase(std::move(rawText)), mission(std::move(mission)), player(std::move(player)) {}

    engine::Ref<LotmarkMission> mission;
    engine::Ref<Nembrio::Networking::IPlayer> player;
};

} // namespace Lotmark
