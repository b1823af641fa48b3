#pragma once

#include "engine/online/RoomClient.h"
#include "engine/online/link/LinkCarrier.h"
#include "engine/online/link/ServerAddress.h"
#include "engine/online/link/UdpSocket.h"

#include <atomic>
#include <deque>

namespace engine::online {

struct LoadShape {
    int rooms;
    int players; // in each, as are the cars
    int trafficCars;
    bool isTrafficSpread; // among all players; otherwise the master sends it
};

// What the processes of a load run share. Only what is sent between `from` and `until` counts.
struct Tally {
    static constexpr Time BucketWidth{100};

    std::atomic<int> seatedCrowds = 0;
    std::atomic<Time> from = Time::max(), until = Time::max();
    std::atomic<std::int64_t> due = 0, snapshots = 0, messages = 0; // deliveries
    std::array<std::atomic<std::int64_t>, 10'000> delays{};         // how many took how long
};

// Real clients who fill some rooms and keep them busy. One thread drives them all, and those of a room share
// a socket: a thread for each would leave the server no processor.
class Crowd {
public:
    Crowd(const LoadShape&, int rooms, const ServerAddress&, Tally&);

    // Until the tally's time is over. Throws when they do not get into their rooms.
    void Play();

private:
    struct Player : RoomClient {
        std::shared_ptr<LinkCarrier> carrier;
        Time nextTimer = Time::max(); // of the carrier
        Time nextSnapshots{}, nextMessage{};
        Subscription hearing;
    };

    void Exchange();
    void Seat(int place);
    void ShareCars();
    void Begin(Player&, Time now);
    void Await(const std::function<bool(Player&)>&);
    std::int32_t Stamp();
    void Note(const Value& stamp, std::int64_t& count);

    const LoadShape shape;
    const ServerAddress server;
    Tally& tally;
    std::deque<UdpSocket> sockets;
    std::vector<Player> players; // room after room
    std::int64_t due = 0, snapshots = 0, messages = 0;
    std::array<std::int64_t, std::tuple_size_v<decltype(Tally::delays)>> delays{};
};

} // namespace engine::online
