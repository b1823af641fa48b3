#pragma once

#include "engine/base/Answer.h"

#include <deque>

namespace engine {

// Which button closed an alert.
struct AlertAnswer {
    AlertAnswer() = default; // dismissed
    AlertAnswer(int index, std::string caption) : index(index), caption(std::move(caption)) {}

    int index = -1;
    std::string caption;
};

// The texts of a privacy notice, with two links.
struct PrivacyNotice {
    PrivacyNotice() = default;

    std::string title;
    std::string text;
    std::array<std::string, 2> linkCaptions;
    std::array<std::string, 2> linkAddresses;
    std::string accept;  // caption of the button
    std::string leaving; // shown when the player tries to go on without accepting
    bool stopsGameTime = false;
};

// Questions to the player that the system asks on a phone. They work before the first scene, at time scale 0
// and while the game takes no touches.
class Dialogs {
public:
    virtual ~Dialogs() = default;
    static Dialogs& StandIn();

    // Without a button there is an "OK".
    virtual Answer<AlertAnswer> Alert(std::string title, std::string text,
                                      std::vector<std::string> buttons) = 0;
    // The text, or none when it was cancelled.
    virtual Answer<std::optional<std::string>> Prompt(std::string title, std::string text,
                                                      std::string placeholder, std::string accept,
                                                      std::string cancel) = 0;
    // Answers only when accepted.
    virtual Answer<> Notice(PrivacyNotice notice) = 0;
};

// Dialogs without a window: their answers come from these lists. When a list is empty, an alert and a prompt
// are dismissed; a notice is always accepted.
class ScriptedDialogs : public Dialogs {
public:
    static ScriptedDialogs& Get();

    Answer<AlertAnswer> Alert(std::string title, std::string text, std::vector<std::string> buttons) override;
    Answer<std::optional<std::string>> Prompt(std::string title, std::string text, std::string placeholder,
                                              std::string accept, std::string cancel) override;
    Answer<> Notice(PrivacyNotice notice) override;

    std::deque<int> buttons; // indices for the next alerts
    std::deque<std::optional<std::string>> texts;
    std::vector<std::string> asked; // title and text of each dialog, with a line feed between
};

} // namespace engine
