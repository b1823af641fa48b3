/*
 * Keeps an emoticon's bubble at its sender's car, on the local player's side, until its time runs
 * out. Initialize must come first: it finds the car and its name tag and registers with the
 * service. From then on OnFrame asks IsValid and then UpdatePosition, and the balloon shows when
 * both agree. OnDestroyed takes the message off the service again.
 */
#include "game/multiplayer/emoticons/Message.h"

#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/emoticons/EmoticonService.h"
#include "game/screens/signs/PlayerInGameCanvas.h"

namespace Lotmark::Emoticons {

using namespace engine;

DESCRIBE(Message) {
    c.Base<Component>().FIELD(balloon).FIELD(icon).FIELD(nearScale);
    c.FIELD(fullSizeDistance).FIELD(tagClearance).FIELD(ownClearance);
}

void Message::Initialize(Handle<EmoticonService> emoticons, RoomPlayer player, std::string iconId) {
    service = emoticons;
    owner = std::move(player);
    id = std::move(iconId);
    icon->SetSprite(service->GetSprite(id));
    auto senders = Object().GetAbove<Multiplayer::MultiplayerCarController>(true);
    origin = senders ? &senders->Transform() : nullptr;
    tag = senders ? senders->SignHolder().GetBelow<PlayerInGameCanvas>(true) : nullptr;
    showTime = GameTime();
    service->Register(this);
    // Places the bubble at once, without waiting for the next frame.
    OnFrame();
}

void Message::Release() {
    // Even with a duration added, the lowest double stays below the game time, so IsValid fails
    // from now on.
    showTime = std::numeric_limits<double>::lowest();
    balloon->SetActive(false);
}

bool Message::IsValid() const {
    return service && origin && GameTime() < showTime + service->DurationOf(id);
}

void Message::OnFrame() {
    // IsValid goes first, since UpdatePosition uses service and origin without a check.
    balloon->SetActive(IsValid() && UpdatePosition());
}

bool Message::UpdatePosition() {
    auto own = Multiplayer::RoomCars::GetLocalCar();
    if (!own) return false;
    target = &own->Transform();
    const MessageDisplaySettings& settings = service->GetDisplaySettings();
    Vector3 toViewer = origin->ToLocal(target->Position());
    float distance = toViewer.Length();
    // On the own car the direction would have no length, so it is fixed as up. At another's, the
    // bubble stands no farther out than the viewer himself, however close he is.
    Vector3 place =
        target == origin ? Vector3::Up() : toViewer.Normalized() * std::min(settings.orbitRadius, distance);
    Transform().SetLocalPosition(place + settings.positionOffset);
    Handle<RectTransform> rect = balloon->Get<RectTransform>();
    rect->SetAnchoredPosition({0, Clearance()});
    // With the defaults of 0.5 and 80, a distance of 40 gives a scale of 0.75.
    rect->SetLocalScale(Vector3{1, 1, 1} * Lerp(nearScale, 1, InverseLerp(0, fullSizeDistance, distance)));
    return distance < settings.maxDistance;
}

// The tag grows upwards with the distance, so that it can be read.
float Message::Clearance() const {
    if (target == origin) return ownClearance;
    if (!tag) return tagClearance;
    // A plate 40 high at a scale of 1.5 adds 20 to the clearance; at a scale of 1 it adds nothing.
    return tagClearance + (tag->plate->LocalScale().y - 1) * tag->plate->Size().y;
}

void Message::OnDestroyed() {
    if (service) service->Unregister(*this);
}

} // namespace Lotmark::Emoticons
