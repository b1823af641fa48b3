#pragma once

#include "engine/reflect/Describe.h"
#include "engine/scene/Routine.h"
#include "framework/networking/NetworkingTypes.h"

namespace Lotmark::Multiplayer {

class VisibilityReporter;

// Tells the room once a second which of its objects this player sees, and hands what the players tell to the
// objects' reporters.
class VisibilityBatchReporter final : public engine::Described {
    DESCRIBED(VisibilityBatchReporter)

public:
    static VisibilityBatchReporter& GetInstance(); // made on first use
    static engine::Handle<VisibilityBatchReporter> Instance() { return instance; }
    static void DropInstance() { instance = nullptr; }

    void Register(VisibilityReporter& reporter);
    void Unregister(const VisibilityReporter& reporter);
    const std::vector<engine::Handle<VisibilityReporter>>& Views() const { return views; }

    void ReportVisibilityBatch();
    void OnEventCall(std::uint8_t code, const Nembrio::Networking::Value& content, int senderID);

private:
    engine::Routine KeepReporting();

    inline static engine::Ref<VisibilityBatchReporter> instance;
    std::vector<engine::Handle<VisibilityReporter>> views;
};

} // namespace Lotmark::Multiplayer
