#pragma once

#include "engine/base/Event.h"
#include "framework/core/services/RunningService.h"
#include "game/player/profile/RoomPlayer.h"

#include <optional>
#include <vector>

namespace Lotmark {

class DropCrate;

// One crate that a player has had dropped.
class OrderedCrate final : public engine::Described {
    DESCRIBED(OrderedCrate)

public:
    std::string path; // of its template
    int price = 0;    // Diamonds; none for a video

    // Where it has fallen last. The room is on a server, so that it may still lie there when he comes back.
    std::string room;
    int view = 0;
    bool wasFetched = false; // elsewhere

    engine::Handle<DropCrate> crate; // none until it has fallen, and once its room is gone
    // In this room.
    std::optional<double> sentAt; // real time of the last request
    int requests = 0;             // that have brought nothing
};

// Keeps in the save what the player has had dropped, until somebody has fetched it. What lies nowhere falls
// again; what no master lets fall is paid back.
class CrateOrders final : public Nembrio::RunningService<CrateOrders> {
    DESCRIBED(CrateOrders)

public:
    static constexpr double answerTime = 10; // seconds that a master has for a request

    static void Place(const std::vector<std::string>& paths, int price); // of all; the caller saves
    static void HaveFallen(const std::vector<int>& views); // crates that he has asked the master for
    static void Recognise(DropCrate& crate);               // one that lies in the room that he has entered
    static void WasFetched(const engine::Handle<DropCrate>& crate);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    static void OnPlayerConnected(const RoomPlayer& player);
    void SendMissing();
    void PayBack();

    engine::Subscription entering;
};

} // namespace Lotmark
