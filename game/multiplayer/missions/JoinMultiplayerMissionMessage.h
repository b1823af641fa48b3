#pragma once

#include "game/player/profile/RoomPlayer.h"
#include "game/ui/messages/MessageLabel.h"

namespace Lotmark {

// The invitation to another player's joint mission. It lies over the game, and driving goes on.
class JoinMultiplayerMissionMessage final : public MessageLabel {
    DESCRIBED(JoinMultiplayerMissionMessage)

public:
    engine::Handle<Nembrio::UI::Label> playerName;
    engine::Handle<engine::Image> playerIcon;
    engine::Handle<engine::Image> timerFill;
    engine::Handle<engine::SceneObject> keyHint;
    std::string mainLevel;      // the open world's scene, which it waits for
    float baseDisplayTime = 10; // seconds, or until the mission's countdown ends
    float minDisplayTime = 2;   // seconds that must be left after that wait

    // If the local player is free to follow, and has no invitation to that mission yet.
    static void Invite(const RoomPlayer& inviter, const std::string& missionId);
    // To where others wait already, as soon as he drives.
    static engine::Routine InviteNewcomer();

    void SendJoinRequest();
    void Close();

    void OnFrame() override;

protected:
    void ApplyMessage(const engine::Ref<MessageBase>& message) override;
    engine::Routine DisplayingMessage() override;

private:
    float ChooseDisplayTime();
    bool IsOver() const; // it has begun, nobody waits any more, or he is there

    std::string missionID;
    double appearTime = 0; // on the room's clock: the mission's start time, if it has one
};

} // namespace Lotmark
