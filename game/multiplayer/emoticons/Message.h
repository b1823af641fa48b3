#pragma once

#include "engine/scene/Component.h"
#include "game/multiplayer/emoticons/EmoticonConfig.h"
#include "game/player/profile/RoomPlayer.h"

namespace engine {
class Image;
}

namespace Lotmark {
class PlayerInGameCanvas;
}

namespace Lotmark::Emoticons {

class EmoticonService;

// The bubble in which a player's car shows his last emoticon, on the side that faces the local player.
class Message final : public engine::Component {
    DESCRIBED(Message)

public:
    engine::Handle<engine::SceneObject> balloon; // active while it shows
    engine::Handle<engine::Image> icon;
    float nearScale = 0.5f;      // of the balloon; it grows to 1
    float fullSizeDistance = 80; // metres from the viewer's car, over which it does so
    // Units by which it stands higher: above another's car, on top of a name tag of the usual size, and above
    // the own one, which must not seem to be the car in front that speaks.
    float tagClearance = 0, ownClearance = 0;

    void Initialize(engine::Handle<EmoticonService> emoticons, RoomPlayer player, std::string iconId);
    void Release(); // before its time

    const std::string& Id() const { return id; }
    const RoomPlayer& Owner() const { return owner; }
    bool BelongsTo(const RoomPlayer& player) const { return owner == player; }
    bool IsValid() const; // its time has not run out, seen or not
    bool IsShown() const { return balloon->IsActive(); }

    void OnFrame() override;
    void OnDestroyed() override;

private:
    bool UpdatePosition(); // false when the viewer is too far away
    float Clearance() const;

    engine::Handle<EmoticonService> service;
    RoomPlayer owner;
    std::string id;
    engine::Handle<engine::Transform> origin; // his car
    engine::Handle<engine::Transform> target; // the local player's
    engine::Handle<PlayerInGameCanvas> tag;   // may be none
    double showTime = 0;
};

} // namespace Lotmark::Emoticons
