#pragma once

#include "engine/ui/Image.h"
#include "framework/ui/effects/Effect.h"
#include "framework/ui/localization/Label.h"
#include "game/ui/messages/MessageBase.h"

namespace Lotmark {

// Something that shows a message.
class IMessage {
public:
    virtual ~IMessage() = default;
    virtual Nembrio::Effects::Effect& Effect() = 0;
    virtual engine::Handle<engine::Image> Icon() = 0; // may be none
    virtual Nembrio::UI::Label& Text() = 0;
    virtual void ShowMessage(const engine::Ref<MessageBase>& message) = 0;
};

// Draws one message at a time, for as long as its effect lasts in real time. Its object is active only then.
class MessageLabel : public engine::UiComponent, public IMessage {
    DESCRIBED(MessageLabel)

public:
    engine::Event<const engine::Ref<MessageBase>&> AnimationFinished; // once for each message

    Nembrio::Effects::Effect& Effect() override;
    engine::Handle<engine::Image> Icon() override;
    Nembrio::UI::Label& Text() override;
    // None once it has ended.
    const engine::Ref<MessageBase>& CurrentMessage() const { return currentMessage; }

    void ShowMessage(const engine::Ref<MessageBase>& message) override; // ends the one before
    virtual void StopAnimation();                                       // ends the message now

protected:
    // The steps of ShowMessage.
    virtual void ApplyMessage(const engine::Ref<MessageBase>& message);
    virtual void ShowMessageElements();
    virtual void DisplayMessage();

    virtual engine::Routine DisplayingMessage(); // the message ends with it
    virtual void HandleAnimationFinished(const engine::Ref<MessageBase>&) {}

    void PlayEffect();
    void HideMessageElements(); // its time stops too, but the message has not ended

private:
    engine::Handle<Nembrio::UI::Label> label;        // none: the first one below
    engine::Handle<engine::Image> icon;              // the same
    engine::Handle<Nembrio::Effects::Effect> effect; // none: the one on this object
    engine::Ref<MessageBase> currentMessage;
    engine::RunningRoutine displaying;
};

} // namespace Lotmark
