#pragma once

#include "engine/physics/Collider.h"
#include "engine/scene/Component.h"
#include "game/ui/messages/MessageBase.h"

namespace Lotmark {

enum class TriggerBahaviour : std::int32_t { none = 0, showMessage = 1, hideMessage = 2 };

// A zone that shows or hides a message as the player drives in or out.
class UITriggeredMessage final : public engine::Component {
    DESCRIBED(UITriggeredMessage)

public:
    std::string playerTag = "Player";
    std::string messageID;   // a kind of config/messages.json
    std::string messageText; // a key
    TriggerBahaviour onEnter = TriggerBahaviour::none;
    TriggerBahaviour onExit = TriggerBahaviour::none;
    int timeToBePlayed = -1; // entries in each run; -1: all

    void OnCreated() override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

private:
    void EnableCollider();
    void ForgetEntries() { timePlayed = 0; }
    void Run(TriggerBahaviour behaviour);

    int timePlayed = 0;
    std::vector<engine::Handle<engine::Collider>> collidersInside;
    engine::Ref<MessageBase> message = engine::Make<MessageBase>();
};

} // namespace Lotmark
