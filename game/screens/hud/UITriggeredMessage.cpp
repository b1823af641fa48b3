/*
 * Keeps a list of the player's colliders inside a zone, so that a car with several of them counts
 * as one entry: the first one in runs onEnter, the last one out runs onExit. Run() then shows or
 * hides the message through the messages window. A restart of the game sets the number of entries
 * back.
 */
#include "game/screens/hud/UITriggeredMessage.h"

#include "engine/scene/SceneObject.h"
#include "game/common/GameplayEvents.h"
#include "game/ui/messages/MessagesWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TriggerBahaviour) {
    c.VALUE(none).VALUE(showMessage).VALUE(hideMessage);
}

DESCRIBE(UITriggeredMessage) {
    c.Base<Component>().FIELD(playerTag).FIELD(messageID).FIELD(messageText);
    c.FIELD(onEnter).FIELD(onExit).FIELD(timeToBePlayed);
}

void UITriggeredMessage::OnCreated() {
    GameplayEvents::LevelLoaded.Add(this, &UITriggeredMessage::EnableCollider);
    GameplayEvents::GameRestart.Add(this, &UITriggeredMessage::ForgetEntries);
}

void UITriggeredMessage::EnableCollider() {
    if (Handle<Collider> zone = Get<Collider>()) zone->SetEnabled(true);
}

void UITriggeredMessage::OnTriggerEnter(Handle<Collider> other) {
    if (other->Object().Tag() != playerTag) return;
    // Left in the list, they would keep it from getting empty, and no later entry would count.
    std::erase_if(collidersInside, [](const Handle<Collider>& inside) { return !inside; }); // of a former car
    collidersInside.push_back(other);
    // With timeToBePlayed at 2, the third entry runs nothing. Its collider is listed all the same,
    // so driving out still runs onExit.
    if (collidersInside.size() > 1 || (timeToBePlayed != -1 && timePlayed >= timeToBePlayed)) return;
    ++timePlayed;
    Run(onEnter);
}

void UITriggeredMessage::OnTriggerExit(Handle<Collider> other) {
    // Nothing is erased for a collider that was never listed, so other objects don't run onExit.
    if (std::erase(collidersInside, other) > 0 && collidersInside.empty()) Run(onExit);
}

void UITriggeredMessage::Run(TriggerBahaviour behaviour) {
    if (behaviour == TriggerBahaviour::hideMessage) MessagesWindow::Init()->HideMessage(message->style.key);
    if (behaviour != TriggerBahaviour::showMessage) return;
    message->SetText(messageText);
    MessagesWindow::Init()->DisplayMessage(messageID, message);
}

} // namespace Lotmark
