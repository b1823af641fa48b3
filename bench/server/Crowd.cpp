/*
 * Plays the clients of several rooms from one thread and measures how long their deliveries take.
 * Play seats the players, shares out the views, and then sends messages and snapshots, each led by
 * a stamp of its sending time. Exchange brings in what has arrived, and Note turns the stamps into
 * delays. The counts stay in the crowd until the end, when they are added to the shared tally.
 */
#include "bench/server/Crowd.h"

#include "engine/base/Random.h"

#include <thread>
#include <unistd.h>

namespace engine::online {

using namespace std::chrono_literals;

namespace {

constexpr Time SnapshotInterval = 100ms, MessageInterval = Time(1s) / 3;
constexpr Time Stragglers = 1s;
// Counted stamps start at 1 << 28, or 268,435,456. Ten seconds add 10,000,000, which stays far
// below 1 << 30, where the uncounted ones begin, so one comparison tells them apart.
constexpr std::int32_t Uncounted = 1 << 30; // stamps are µs since the start, and all equally long
constexpr std::int32_t FirstStamp = 1 << 28;

} // namespace

// Seat hands out references to the players, so the vector gets its final size here and must not
// grow later.
Crowd::Crowd(const LoadShape& shape, int rooms, const ServerAddress& server, Tally& tally)
    : shape(shape), server(server), tally(tally), players(rooms * shape.players) {
    while (std::ssize(sockets) < rooms) sockets.emplace_back(Endpoint::Loopback());
}

// Takes what has arrived, and lets the links send what is due.
void Crowd::Exchange() {
    for (std::size_t room = 0; room < sockets.size(); ++room) {
        std::span<Player> seated = std::span(players).subspan(room * shape.players, shape.players);
        bool hasNews = sockets[room].Receive([&](const Endpoint&, ByteView packet) {
            for (Player& player : seated)
                if (player.carrier) player.carrier->ReceivePacket(packet); // each knows his own
        });
        Time now = SteadyNow();
        for (Player& player : seated) {
            // A player is advanced only when his room's socket had a packet or his own timer has
            // run out.
            if (!player.carrier || (!hasNews && now < player.nextTimer)) continue;
            // Without a further timer the carrier sleeps until news arrives or its wake callback
            // sets the time back to zero.
            player.nextTimer = player.carrier->Advance().value_or(Time::max());
            while (player.Dispatch()) {
            }
        }
    }
}

// Keeps the connections running while it waits, since the awaited states change only through
// Exchange. It gives up after 30 seconds with an exception, which ends Play.
void Crowd::Await(const std::function<bool(Player&)>& holds) {
    for (Time end = SteadyNow() + 30s; !std::ranges::all_of(players, holds);
         std::this_thread::sleep_for(5ms)) {
        if (SteadyNow() > end) throw std::runtime_error("the players do not get into their rooms");
        Exchange();
        for (Player& player : players) player.Flush();
    }
}

// One player of each room.
void Crowd::Seat(int place) {
    // Players lie room after room: with 16 to a room, place 3 of room 2 is player 35. The process
    // id in the room's name keeps the crowds of different processes apart.
    for (std::size_t room = 0; room < sockets.size(); ++room) {
        Player& player = players[room * shape.players + place];
        player.carrier = std::make_shared<LinkCarrier>(SteadyNow);
        player.carrier->Dial(
            {{"", Endpoint::Loopback(server.port), server.key}}, KeyPair::New(),
            [&socket = sockets[room]](const Endpoint& to, ByteView packet) { socket.Send(to, packet); },
            [&player] { player.nextTimer = {}; });
        player.nextTimer = {};
        player.Connect({}, player.carrier);
    }
    Await([](Player& player) { return player.State() != ConnectionState::Connecting; });
    for (std::size_t i = place; i < players.size(); i += shape.players)
        players[i].JoinOrCreate(std::to_string(getpid()) + " " + std::to_string(i / shape.players), {});
    Await([](Player& player) { return player.DetailedState() != ClientState::Joining; });
}

// Waits for full rooms first, because cars are handed to players by number. Spread over 16
// players, cars 0 and 16 both go to number 1. The second wait ends when each client knows an owner
// for every view, 36 with 16 players and 20 cars.
void Crowd::ShareCars() {
    Await([&](Player& player) {
        return player.Current() && player.Current()->ActivePlayers() == shape.players;
    });
    for (Player& player : players) {
        player.AddView(false);
        for (int car = 0; player.IsMaster() && car < shape.trafficCars; ++car)
            player.Transfer(player.AddView(true), shape.isTrafficSpread ? 1 + car % shape.players : 1);
    }
    Await([&](Player& player) {
        return player.Current() && std::ranges::count_if(player.Current()->owners, [](const auto& view) {
                                       return view.second != 0;
                                   }) == shape.players + shape.trafficCars;
    });
}

void Crowd::Begin(Player& player, Time now) {
    static Random random(getpid()); // players' frames have no common beat
    player.nextSnapshots = now + std::chrono::round<Time>(SnapshotInterval * random.Value());
    player.nextMessage = now + std::chrono::round<Time>(MessageInterval * random.Value());
    player.hearing =
        player.Called.Add([this](const std::string&, const Values& values) { Note(values[0], messages); });
    for (auto [view, owner] : player.Current()->owners) {
        auto write = [this](Values& car) {
            car = {Stamp(), Vector3(), Quaternion(), Vector3(), Vector2(), true};
        }; // 61 bytes
        player.Observe(view, 0, {write, [this](const Values& car) { Note(car[0], snapshots); }});
    }
}

// Call it once for each thing sent: it also books the expected deliveries, 15 in a room of 16.
// Before the measured time is set, `from` is Time::max(), so nothing counts yet.
std::int32_t Crowd::Stamp() {
    Time now = SteadyNow(), from = tally.from;
    if (now < from || now >= tally.until.load()) return Uncounted + std::int32_t(now.count() % FirstStamp);
    due += shape.players - 1;
    return FirstStamp + std::int32_t((now - from).count());
}

void Crowd::Note(const Value& stamp, std::int64_t& count) {
    if (stamp.Or(0) >= Uncounted) return;
    // Sender and receiver live in this process and read the same clock. A stamp of FirstStamp +
    // 2000 noted 2350 µs after `from` gives 350 µs, which is bucket 3. The last bucket takes all
    // longer delays.
    Time delay = SteadyNow() - tally.from.load() - Time(stamp.Or(0) - FirstStamp);
    ++delays[std::min<std::size_t>(delay / Tally::BucketWidth, delays.size() - 1)];
    ++count;
}

void Crowd::Play() {
    for (int place = 0; place < shape.players; ++place) Seat(place);
    ShareCars();
    for (Player& player : players) Begin(player, SteadyNow());
    ++tally.seatedCrowds;

    // Goes on for a second after the end, so that late deliveries are still noted. The second is
    // taken from `now`, because `until` starts as Time::max() and adding to it would overflow.
    for (Time now{}; now - Stragglers < tally.until.load(); std::this_thread::sleep_for(1ms)) {
        Exchange();
        now = SteadyNow();
        for (Player& player : players) {
            if (now >= player.nextMessage) {
                // Adding to the planned time, not to `now`, keeps the rate when a pass comes late.
                player.nextMessage += MessageInterval;
                player.Call(Target::Others(), "RecivedInput", {Stamp(), 1.0f});
                player.Flush();
            }
            if (now < player.nextSnapshots) continue;
            player.nextSnapshots += SnapshotInterval;
            player.Update();
            player.Flush();
        }
    }
    tally.due += due;
    tally.snapshots += snapshots;
    tally.messages += messages;
    for (std::size_t i = 0; i < delays.size(); ++i) tally.delays[i] += delays[i];
}

} // namespace engine::online
