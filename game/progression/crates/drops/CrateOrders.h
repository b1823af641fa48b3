#pragma once

#include "framework/core/services/RunningService.h"

#include <vector>

namespace Lotmark {

class DropCrate;

// One crate that a player has had dropped.
class OrderedCrate final : public engine::Described {
    DESCRIBED(OrderedCrate)

public:
    std::string path; // of its template
    int price = 0;    // Diamonds; none for a video

    engine::Handle<DropCrate> crate; // none until it has fallen, and once its room is gone
    double sentAt = -1000;           // real time of the last request
    int requests = 0;                // that have brought nothing
};

// Keeps in the save what the player has had dropped, until somebody has fetched it. What lies nowhere falls
// again; what no master lets fall is paid back.
class CrateOrders final : public Nembrio::RunningService<CrateOrders> {
    DESCRIBED(CrateOrders)

public:
    static constexpr double answerTime = 10; // seconds that a master has for a request

    static void Place(const std::vector<std::string>& paths, int price); // of all; the caller saves
    static void HasFallen(DropCrate& crate);
    static void WasFetched(const engine::Handle<DropCrate>& crate);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    void SendMissing();
    void PayBack();
};

} // namespace Lotmark
