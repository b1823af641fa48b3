/*
 * Holds one player's inputs until their moment on the shared clock and hands each out for
 * execution when it is due. Registering also trims the list, and TakeDue walks it from the oldest
 * on. The scans expect inputs to be registered in the order of their stamps, since the list is not
 * sorted here.
 */
#include "framework/networking/NetworkingInput.h"

#include "framework/networking/Networking.h"

#include <algorithm>

namespace Nembrio::Networking {

using namespace engine;

namespace {

constexpr float FarthestInput = 2; // seconds ahead
constexpr std::size_t MostInputs = 64;

} // namespace

DESCRIBE(NetworkInputData) {
    c.FIELD(executeTimestamp);
}

void NetworkingInput::RegisterInput(Ref<NetworkInputData> added) {
    if (inputs.size() == MostInputs) ClearInput();
    // With 64 still needed after trimming, the new one is lost rather than an older one.
    if (!added || inputs.size() == MostInputs) return;
    inputs.push_back(std::move(added));
    // Also removes the new input itself if it lies too far ahead.
    ClearInput();
}

void NetworkingInput::ClearInput() {
    auto now = float(timestamp());
    DropFarAhead(now);
    Ref<NetworkInputData> current = NewestDue(now);
    // At 1.3 s, stamps 1.0, 1.2 and 1.6 become 1.2 and 1.6: the newest due input still describes
    // what the player holds down.
    auto isKept = [&](auto& each) { return each == current || each->executeTimestamp > now; };
    inputs.erase(inputs.begin(), std::ranges::find_if(inputs, isKept));
}

Ref<NetworkInputData> NetworkingInput::GetLastInput() const {
    if (Ref<NetworkInputData> due = NewestDue(float(timestamp()))) return due;
    return getInputInstance ? getInputInstance() : nullptr;
}

Ref<NetworkInputData> NetworkingInput::TakeDue() {
    if (inputs.empty()) return nullptr;
    auto now = float(timestamp());
    DropFarAhead(now);
    for (const Ref<NetworkInputData>& each : inputs) {
        if (each->executeTimestamp > now) break;
        // Of two inputs with equal stamps only the first is executed.
        if (each->executeTimestamp <= lastExecutedTimestamp) continue;
        lastExecutedTimestamp = each->executeTimestamp;
        return each;
    }
    return nullptr;
}

Ref<NetworkInputData> NetworkingInput::NewestDue(float now) const {
    auto found = std::find_if(inputs.rbegin(), inputs.rend(),
                              [now](auto& each) { return each->executeTimestamp <= now; });
    return found == inputs.rend() ? nullptr : *found;
}

// Such a stamp would hold up all that follows. Honest ones get there when the game's start sets the clock
// back.
void NetworkingInput::DropFarAhead(float now) {
    std::erase_if(inputs, [now](auto& each) { return each->executeTimestamp > now + FarthestInput; });
    // After the clock is set back from 500 to 0, the old mark would block inputs for 500 s.
    if (lastExecutedTimestamp > now + FarthestInput) lastExecutedTimestamp = Never;
}

} // namespace Nembrio::Networking
