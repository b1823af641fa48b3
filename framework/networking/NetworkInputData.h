#pragma once

#include "engine/base/Delegate.h"
#include "engine/reflect/Describe.h"

namespace Nembrio::Networking {

// What a player does, to be carried out by everybody at the same moment. The game derives its own kind.
class NetworkInputData : public engine::Described {
    DESCRIBED(NetworkInputData)

public:
    float executeTimestamp = 0; // seconds of the shared clock

    virtual int GetCompressedInput() const = 0;
    virtual void DecompressInput(int compressed) = 0;
};

// Makes an input of the game's kind in which nothing is pressed.
using CreateInputInstance = engine::Delegate<engine::Ref<NetworkInputData>()>;

} // namespace Nembrio::Networking
