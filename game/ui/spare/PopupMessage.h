/*
 * Carries a popup's content and button actions in a message, and declares the component that shows
 * it. The message is plain data; the component copies the actions into an array, and the three
 * button methods end in Press with their place in it. The flag windowStay ties this together:
 * applying a popup raises it, a press or a finished animation lowers it, and the display routine
 * waits on it.
 */
#pragma once

#include "game/ui/messages/MessageLabel.h"
#include "game/ui/windows/UIPopupConfigNode.h"

#include <array>

namespace engine {
class HorizontalLayout;
}

namespace Lotmark {

// A popup that comes as a message, and so locks nothing.
class PopupMessageBase : public MessageBase {
public:
    using Action = engine::Delegate<void()>;

    PopupMessageBase() = default;
    // An action that is left out stays null; its button then only ends the wait.
    PopupMessageBase(std::string rawText, UIPopupData data, Action button1 = nullptr,
                     Action button2 = nullptr, Action button3 = nullptr)
        : MessageBase(std::move(rawText)), data(std::move(data)), button1(std::move(button1)),
          button2(std::move(button2)), button3(std::move(button3)) {}

    UIPopupData data;
    Action button1;
    Action button2;
    Action button3;
};

// Draws a PopupMessageBase and holds it in the middle of its effect until a button is pressed.
class PopupMessage final : public MessageLabel {
    DESCRIBED(PopupMessage)

public:
    using Action = PopupMessageBase::Action;

    engine::Handle<engine::Image> TitleIcon;
    engine::Handle<engine::Image> Image;
    engine::Handle<engine::Image> SecondaryImage;
    engine::Handle<Nembrio::UI::Label> Title;
    engine::Handle<Nembrio::UI::Label> Message;
    engine::Handle<engine::SceneObject> buttonGroup; // its children are the buttons
    engine::Handle<engine::HorizontalLayout> buttonsLayout;

    void BindActions(Action button1, Action button2, Action button3);
    void ChangeImage(engine::Ref<engine::Sprite> sprite) { Image->SetSprite(std::move(sprite)); }
    // Puts the text in as it is, while ChangeMessage passes a key to SetText.
    void ChangeTitle(std::string_view rawText) { Title->SetTextDirectly(rawText); }
    void ChangeMessage(std::string_view key) { Message->SetText(key); }

    void Button1Pressed() { Press(0); }
    void Button2Pressed() { Press(1); }
    void Button3Pressed() { Press(2); }

protected:
    void ApplyMessage(const engine::Ref<MessageBase>& message) override;
    engine::Routine DisplayingMessage() override;
    // Ends the wait without a press as well, and a press after that runs no action.
    void HandleAnimationFinished(const engine::Ref<MessageBase>&) override { windowStay = false; }

private:
    void Populate(const UIPopupData& data);
    engine::Routine KeepWindow();
    void Press(int button);

    std::vector<engine::Handle<engine::SceneObject>> buttons; // by the place of their labels
    // BindActions replaces all three at once, so no action of an earlier popup lingers.
    std::array<Action, 3> actions;
    // While false, messages are displayed the way of the base class and presses do nothing.
    bool windowStay = false;
};

} // namespace Lotmark
