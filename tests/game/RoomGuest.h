/*
 * Stands in for another player in a room, so that code which reads player properties can be tested
 * without a connection. Reads and writes share one in-memory map, filled by the constructor.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/reflect/Describe.h"
#include "framework/networking/IPlayer.h"

namespace Lotmark {

// Another player of the room, who shows whatever the test likes.
class RoomGuest final : public engine::Described, public Nembrio::Networking::IPlayer {
public:
    using Value = Nembrio::Networking::Value;

    explicit RoomGuest(engine::OrderedMap<std::string, Value> shown) : shown(std::move(shown)) {}

    const engine::Class& GetClass() const override { return engine::ClassOf<engine::Described>(); }
    int actorID() const override { return 7; }
    float ping() const override { return 0; }
    bool isMasterClient() const override { return false; }
    engine::Handle<Nembrio::Networking::IConnection> connection() const override { return nullptr; }
    // Throws instead of returning a dummy, because a reference cannot be empty; a test that asks
    // for input stops here.
    Nembrio::Networking::INetworkingInput& input() override {
        throw std::logic_error("a guest has no input");
    }
    // An unknown key gives a default-constructed Value, not an error.
    Value GetPlayerProperty(std::string_view key) const override {
        return shown.Contains(key) ? shown.At(key) : Value();
    }
    bool SetPlayerProperty(std::string_view key, Value value) override {
        shown[key] = std::move(value);
        return true;
    }

private:
    engine::OrderedMap<std::string, Value> shown;
};

} // namespace Lotmark
