#include "server/Figures.h"

#include <utility>

namespace server {

using namespace engine::online;

std::string Figures::NextLine(Host& host) {
    const RoomServer& rooms = host.Rooms();
    constexpr std::array Reasons{"no right",  "wrong kind", "not finite",
                                 "too large", "too often",  "outdated"};
    static_assert(Reasons.size() == std::size_t(DropReason::Count));
    auto growth = [](std::uint64_t& last, std::uint64_t total) {
        return std::to_string(total - std::exchange(last, total));
    };

    std::string line = "rooms " + std::to_string(rooms.RoomCount()) + ", players " +
                       std::to_string(rooms.GuestCount()) + ", deliveries " +
                       growth(deliveries, rooms.Deliveries()) + ", dropped:";
    for (std::size_t i = 0; i < Reasons.size(); ++i)
        line += std::string(i == 0 ? " " : ", ") + Reasons[i] + " " +
                growth(dropped[i], rooms.Dropped(DropReason(i)));
    const RoomServer::Moves& total = rooms.MovesSoFar();
    return line + "; sent to other servers " + growth(sent, total.sent) + ", came back " +
           growth(cameBack, total.failed) + ", refused " + growth(refused, total.refused + host.TurnedAway());
}

} // namespace server
