/*
 * Fills a popup from a message and keeps its effect from running out until the player answers.
 * ApplyMessage has to come before DisplayingMessage, which chooses its routine by the flag
 * windowStay.
 */
#include "game/ui/spare/PopupMessage.h"

#include "engine/ui/Layout.h"
#include "game/ui/windows/PopupParts.h"
#include "game/ui/windows/UIPopup.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PopupMessage) {
    c.Base<MessageLabel>().FIELD(TitleIcon).FIELD(Image).FIELD(SecondaryImage).FIELD(Title).FIELD(Message);
    c.FIELD(buttonGroup).FIELD(buttonsLayout);
    c.METHOD(Button1Pressed).METHOD(Button2Pressed).METHOD(Button3Pressed);
}

void PopupMessage::ApplyMessage(const Ref<MessageBase>& message) {
    MessageLabel::ApplyMessage(message);
    Ref<PopupMessageBase> popup = As<PopupMessageBase>(message);
    // A message of another kind gets only the base treatment and raises no flag.
    if (!popup) return;
    windowStay = true;
    Populate(popup->data);
    BindActions(popup->button1, popup->button2, popup->button3);
}

void PopupMessage::Populate(const UIPopupData& data) {
    Title->SetText(data.title);
    Message->SetText(data.message);
    // The buttons are gathered at the first popup and reused by later ones.
    if (buttons.empty()) buttons = PopupParts::ButtonsOf(*buttonGroup);
    // Three buttons get a spacing of 40, any other number 180.
    buttonsLayout->SetSpacing(data.buttonLabels.size() == 3 ? 40 : 180);
    PopupParts::FillButtons(buttons, data.buttonLabels);
    TitleIcon->SetSprite(UIPopup::GetIcon(data.iconType));
    TitleIcon->SetEnabled(bool(TitleIcon->GetSprite()));
    PopupParts::FillPicture(*Image, !data.image.empty(), data.image, data.imageColor);
    PopupParts::FillPicture(*SecondaryImage, !data.secondaryImage.empty(), data.secondaryImage,
                            data.secondaryImageColor);
}

void PopupMessage::BindActions(Action button1, Action button2, Action button3) {
    actions = {std::move(button1), std::move(button2), std::move(button3)};
}

Routine PopupMessage::DisplayingMessage() {
    return windowStay ? KeepWindow() : MessageLabel::DisplayingMessage();
}

Routine PopupMessage::KeepWindow() {
    constexpr float middle = 0.5f, nearlyOver = 0.99f;
    PlayEffect();
    while (windowStay) {
        // Progress past the middle is set back to 0.5 each frame, so the effect hovers there
        // instead of finishing.
        if (Effect().Progress() >= middle) Effect().Seek(middle);
        co_await NextFrame();
    }
    // The effect jumps to 0.99 and the wait covers the last hundredth: 0.02 seconds of a 2 second
    // effect.
    Effect().Seek(nearlyOver);
    co_await RealSeconds((1 - nearlyOver) * Effect().DurationTime());
}

void PopupMessage::Press(int button) {
    // A copy, so that an action which binds new ones does not replace itself while it runs.
    Action action = actions[button];
    // Lowering the flag in the same step lets only the first press through.
    if (std::exchange(windowStay, false) && action) action();
}

} // namespace Lotmark
