#pragma once

#include "framework/networking/NetworkingTypes.h"

// The vocabulary of a transport that sends bytes with a type id (CustomMessages.h). The room's server takes
// values instead, so the connection uses only `InternalMessage`, and never its bytes.
namespace Nembrio::Networking::Messages {

class MessageReader;
class MessageWriter;

// A record that writes and reads its fields in the order in which they stand.
class MessageBase {
public:
    virtual ~MessageBase() = default;

    virtual void Serialize(MessageWriter& writer) const = 0;
    // False when the bytes end too early or make no sense; the fields are then of no use.
    [[nodiscard]] bool Deserialize(MessageReader& reader);

private:
    virtual void ReadFields(MessageReader& reader) = 0;
};

struct ConnectingInfo final : MessageBase {
    int myID = -1;
    std::vector<int> playersIDs;

    void Serialize(MessageWriter& writer) const override;

private:
    void ReadFields(MessageReader& reader) override;
};

// A byte of flags comes first, and says which of the parameters follow.
struct PublicMessage final : MessageBase {
    enum class PARAMETERS_FLAG : std::uint8_t { none = 0, parameter1 = 1, parameter2 = 2, parameter3 = 4 };

    int messageID = -1;
    Value parameter1, parameter2, parameter3;

    void Serialize(MessageWriter& writer) const override;

private:
    void ReadFields(MessageReader& reader) override;
};

struct InternalMessage final : MessageBase {
    enum class PARAMETERS_FLAG : std::uint8_t {
        none = 0,
        parameter1 = 1,
        parameter2 = 2,
        parameter3 = 4,
        parameter4 = 8
    };

    int messageID = -1;
    Value parameter1, parameter2, parameter3, parameter4;

    void Serialize(MessageWriter& writer) const override;

private:
    void ReadFields(MessageReader& reader) override;
};

struct PlayerConnected final : MessageBase {
    int playerID = -1;

    void Serialize(MessageWriter& writer) const override;

private:
    void ReadFields(MessageReader& reader) override;
};

struct PlayerDisconnected final : MessageBase {
    int playerID = -1;

    void Serialize(MessageWriter& writer) const override;

private:
    void ReadFields(MessageReader& reader) override;
};

struct Ping final : MessageBase {
    float timestamp = -1;
    int playerID = -1;

    void Serialize(MessageWriter& writer) const override;

private:
    void ReadFields(MessageReader& reader) override;
};

struct Pong final : MessageBase {
    int playerID = -1;
    float timestamp = -1;
    float serverTime = -1;

    void Serialize(MessageWriter& writer) const override;

private:
    void ReadFields(MessageReader& reader) override;
};

struct PropertyChanged final : MessageBase {
    bool playerProperty = false;
    int playerID = -1;
    std::string propertyName;
    Value propertyValue;

    void Serialize(MessageWriter& writer) const override;

private:
    void ReadFields(MessageReader& reader) override;
};

struct StartGame final : MessageBase {
    int startGameTime = 0;

    void Serialize(MessageWriter& writer) const override;

private:
    void ReadFields(MessageReader& reader) override;
};

struct NetworkViewCreate final : MessageBase {
    std::string templatePath;
    int networkViewID = -1;
    engine::Vector3 position;
    engine::Quaternion rotation;

    void Serialize(MessageWriter& writer) const override;

private:
    void ReadFields(MessageReader& reader) override;
};

struct NetworkViewDestroy final : MessageBase {
    int networkViewID = -1;

    void Serialize(MessageWriter& writer) const override;

private:
    void ReadFields(MessageReader& reader) override;
};

struct NetworkViewSyncData final : MessageBase {
    int networkViewID = -1;
    engine::Vector3 position;
    engine::Quaternion rotation;
    engine::Vector3 velocity;
    engine::Vector3 angularVelocity;
    float timestamp = -1;

    void Serialize(MessageWriter& writer) const override;

private:
    void ReadFields(MessageReader& reader) override;
};

struct InputData final : MessageBase {
    int playerID = -1;
    float executeTimestamp = -1;
    int compressedInput = 0;

    void Serialize(MessageWriter& writer) const override;

private:
    void ReadFields(MessageReader& reader) override;
};

} // namespace Nembrio::Networking::Messages
