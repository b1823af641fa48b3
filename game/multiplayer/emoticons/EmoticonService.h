#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Routine.h"
#include "framework/core/services/CoreService.h"
#include "framework/networking/NetworkingTypes.h"
#include "game/multiplayer/emoticons/EmoticonConfig.h"
#include "game/player/profile/RoomPlayer.h"

namespace Lotmark::Emoticons {

class Message;

// Sends the player's emoticons to the room, and keeps a bubble on the car of each who has sent one.
class EmoticonService final : public Nembrio::CoreService {
    DESCRIBED(EmoticonService)

public:
    void SendMessage(const std::string& id);

    engine::Handle<Message> GetMessageForPlayer(const RoomPlayer& player) const; // or none
    bool IsMessageExist(const RoomPlayer& player) const;
    void Register(engine::Handle<Message> message);
    void Unregister(const Message& message);

    engine::Ref<engine::Sprite> GetSprite(std::string_view id) const; // none for an unknown one
    const MessageDisplaySettings& GetDisplaySettings() const { return config->settings; }
    float DurationOf(std::string_view id) const; // seconds for which it shows
    bool IsAvailable(std::string_view id) const; // a remote value decides before the configuration
    int GetEmoticonsCount() const;               // of those that are available
    // That shows the flag, in brackets for texts. Who plays by finger has none.
    static std::string KeyOfRace();

    void OnRemoteConfigLoaded(const engine::OrderedMap<std::string, std::string>& remoteConfig);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    using Value = Nembrio::Networking::Value;

    EmoticonType* Find(std::string_view id) const;
    void MessageReceived(int id, const Value& actor, const Value& icon, const Value&);
    void Create(int playerId, const std::string& iconId);
    bool IsRacing(const Message& message) const;
    engine::Routine FindRace();
    void CheckRaceCondition();

    engine::Ref<EmoticonConfig> config;
    std::vector<engine::Handle<Message>> messages;
    engine::RunningRoutine findingRace;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Lotmark::Emoticons
