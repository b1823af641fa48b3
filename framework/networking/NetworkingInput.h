#pragma once

#include "framework/networking/NetworkInputData.h"

namespace Nembrio::Networking {

// The inputs of one player.
class INetworkingInput {
public:
    virtual ~INetworkingInput() = default;

    virtual const std::vector<engine::Ref<NetworkInputData>>& input() const = 0; // the oldest first
    virtual void RegisterInput(engine::Ref<NetworkInputData> added) = 0;
};

// Keeps the newest input that is due and all that are still to come.
class NetworkingInput final : public INetworkingInput {
public:
    const std::vector<engine::Ref<NetworkInputData>>& input() const override { return inputs; }
    // Drops an input that lies more than 2 s ahead, or that finds 64 waiting.
    void RegisterInput(engine::Ref<NetworkInputData> added) override;
    // Lets go of those that a later one has replaced.
    void ClearInput();

    // The newest that is due, or else a new one of the factory.
    engine::Ref<NetworkInputData> GetLastInput() const;
    // The oldest that is due and was not taken before, or none.
    engine::Ref<NetworkInputData> TakeDue();

private:
    static constexpr float Never = std::numeric_limits<float>::lowest();

    engine::Ref<NetworkInputData> NewestDue(float now) const;
    void DropFarAhead(float now);

    std::vector<engine::Ref<NetworkInputData>> inputs;
    float lastExecutedTimestamp = Never;
};

} // namespace Nembrio::Networking
