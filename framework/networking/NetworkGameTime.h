#pragma once

#include <cstdint>

namespace Nembrio::Networking {

class IConnection;

// The clock that all players of a room share.
class INetworkGameTime {
public:
    virtual ~INetworkGameTime() = default;

    virtual float inputDelay() const = 0; // seconds by which an input is put off, so that all have it in time
    virtual double timestamp() const = 0; // seconds since the game's start; before it, the server's own
    virtual std::int32_t startGameTime() const = 0; // server time, ms
    virtual float timeModifier() const = 0;

    virtual void UpdateTimeModifier() = 0; // works out the input delay
    virtual void GameStart(std::int32_t serverTime) = 0;
};

// Counts on the server time of one connection.
class NetworkGameTime final : public INetworkGameTime {
public:
    explicit NetworkGameTime(const IConnection& connection) : connection(connection) {}

    float inputDelay() const override { return delay; }
    double timestamp() const override;
    std::int32_t startGameTime() const override { return start; }
    float timeModifier() const override { return 0; }

    void UpdateTimeModifier() override;
    void GameStart(std::int32_t serverTime) override { start = serverTime; }

private:
    const IConnection& connection;
    float delay = 0;
    std::int32_t start = 0;
};

} // namespace Nembrio::Networking
