#pragma once

#include "engine/online/Room.h"
#include "framework/networking/IPlayer.h"
#include "framework/networking/NetworkingInput.h"

#include <deque>

namespace Nembrio::Networking::VeltranCore {

class VeltranConnection;

// One of the room's players, with his inputs.
class Player final : public engine::Described, public IPlayer {
    DESCRIBED(Player)

public:
    // How long messages take each way, in seconds, and the change of the clock that would even them out.
    struct WaitTimes {
        std::deque<float> fromTT;
        float averageFromTT = 0;
        float averageToTT = 0;
        float previousDifference = 0;
        float perfectTimeModifier = 0;
    };
    static constexpr std::size_t AverageCount = 10;

    void Initialize(VeltranConnection& connection, int actorID);
    void NoteProperty(const std::string& key, const Value& value); // for the time after he has left
    void Leave() { hasLeft = true; }

    int actorID() const override { return id; }
    float ping() const override;
    bool isMasterClient() const override;
    engine::Handle<IConnection> connection() const override;
    NetworkingInput& input() override { return inputs; }
    Value GetPlayerProperty(std::string_view key) const override;
    bool SetPlayerProperty(std::string_view key, Value value) override;
    const engine::online::Properties& Properties() const;

    void AddWaitTime(float fromHim, float averageToHim);
    const WaitTimes& waitTimes() const { return waits; }

private:
    const engine::online::Room* HisRoom() const; // none once he or this client has left

    engine::Handle<VeltranConnection> myConnection;
    int id = -1;
    bool hasLeft = false;
    engine::online::Properties lastProperties;
    NetworkingInput inputs;
    WaitTimes waits;
};

} // namespace Nembrio::Networking::VeltranCore
