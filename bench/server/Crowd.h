#pragma once

#include "engine/online/RoomClient.h"
#include "engine/online/link/ServerAddress.h"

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

// Real clients, each with its socket and thread, who fill some rooms and keep them busy.
class Crowd {
public:
    Crowd(const LoadShape&, int rooms, const ServerAddress&, const Path& keys, Tally&);

    // Until the tally's time is over. Throws when they do not get into their rooms.
    void Play();

private:
    struct Player : RoomClient {
        Time nextSnapshots{}, nextMessage{};
        Subscription hearing;
    };

    void Seat(int place);
    void ShareCars();
    void Begin(Player&, Time now);
    void Await(const std::function<bool(Player&)>&);
    std::int32_t Stamp();
    void Note(const Value& stamp, std::int64_t& count);

    const LoadShape shape;
    const ServerAddress server;
    const Path keys;
    Tally& tally;
    std::deque<Player> players; // room after room
    std::int64_t due = 0, snapshots = 0, messages = 0;
    std::array<std::int64_t, std::tuple_size_v<decltype(Tally::delays)>> delays{};
};

} // namespace engine::online
