/*
 * Takes one message at a time through a label: ShowMessage ends the previous one, fills in the new
 * one, activates the object and starts a routine that lasts as long as the effect. When the
 * routine ends, or a caller cuts the message short, StopAnimation cleans up. Both paths rely on
 * currentMessage to tell whether there is still a message to end.
 */
#include "game/ui/messages/MessageLabel.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MessageLabel) {
    c.Base<UiComponent>().FIELD(label).FIELD(icon).FIELD(effect).METHOD(StopAnimation);
}

Nembrio::Effects::Effect& MessageLabel::Effect() {
    if (!effect) effect = Get<Nembrio::Effects::Effect>();
    return *effect;
}

Handle<Image> MessageLabel::Icon() {
    if (!icon) icon = GetBelow<Image>(true);
    return icon;
}

Nembrio::UI::Label& MessageLabel::Text() {
    if (!label) label = GetBelow<Nembrio::UI::Label>(true);
    return *label;
}

void MessageLabel::ShowMessage(const Ref<MessageBase>& message) {
    StopAnimation();
    ApplyMessage(message);
    ShowMessageElements();
    DisplayMessage();
}

void MessageLabel::ApplyMessage(const Ref<MessageBase>& message) {
    currentMessage = message;
    message->rectGroup.Place(Rect());
    // Comes after the rect group, so that the message's own position overrides the group's.
    if (message->position) Rect().SetAnchoredPosition({message->position->x, message->position->y});
    message->text.ShowIn(Text());
}

void MessageLabel::ShowMessageElements() {
    Object().SetActive(true);
}

void MessageLabel::DisplayMessage() {
    displaying = Start(DisplayingMessage(), {this, &MessageLabel::StopAnimation});
}

Routine MessageLabel::DisplayingMessage() {
    PlayEffect();
    co_await RealSeconds(Effect().DurationTime());
}

void MessageLabel::PlayEffect() {
    // An inactive effect is not played, but its duration still decides how long the message stays.
    if (!Effect().IsActive()) return;
    Effect().Seek(0);
    Effect().Play();
}

void MessageLabel::HideMessageElements() {
    displaying.Stop();
    Effect().Stop();
    Object().SetActive(false);
}

// Those who hear of the end may give this label its next message, so they are told last.
void MessageLabel::StopAnimation() {
    // Emptied first, so that a nested or repeated call returns at once and listeners hear of each
    // message once.
    Ref<MessageBase> ended = std::exchange(currentMessage, nullptr);
    if (!ended) return;
    HideMessageElements();
    HandleAnimationFinished(ended);
    AnimationFinished.Raise(ended);
}

} // namespace Lotmark
