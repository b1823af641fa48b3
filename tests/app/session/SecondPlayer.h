#pragma once

#include "engine/online/link/ServerAddress.h"
#include "tests/app/flow/FlowTest.h"

#include <cstring>

namespace Lotmark {

// The game of a SecondPlayer, as his orders see it.
class Guest : public FlowTest {
public:
    using FlowTest::Begin;
    using FlowTest::Car;
    using FlowTest::CarDistanceTo;
    using FlowTest::CountCars;
    using FlowTest::driver;
    using FlowTest::Expect;
    using FlowTest::LayOverPlugins;
    using FlowTest::Loader;
    using FlowTest::PlaceOf;
    using FlowTest::Play;
    using FlowTest::player;
    using FlowTest::PressDrive;
    using FlowTest::WaitForLevel;

    std::string text; // that came with the order

    void TakeOrders();
};

// Another whole game in a process of its own, with a test player who keeps to the wall clock. An order is a
// lambda that runs over there, so it may capture only plain values: no pointer, text or list. What it answers
// is such a value too, or a text. His failures and his log fail the test.
//
//     SecondPlayer other(player, server.Address());
//     other.DriveOff();
//     other.Begin([](Guest& he) { he.driver.DriveTo(he.text); }, "Docks");    // we play on meanwhile
//     other.Finish();
//     std::size_t cars = other.Do([](Guest& he) { return he.CountCars(); });
class SecondPlayer {
public:
    // While we wait for him, our own player lets the frames run.
    SecondPlayer(Player& ours, const engine::online::ServerAddress& server);
    ~SecondPlayer();
    SecondPlayer(const SecondPlayer&) = delete;

    void DriveOff(); // starts his game, and waits until he has a room and a car
    void Kill();
    void Restart(); // on the same data folder; DriveOff follows

    template <class Order>
    void Begin(const Order& order, std::string_view text = {}) {
        static_assert(std::is_trivially_copyable_v<Order>, "an order captures only plain values");
        Send(&Obey<Order>, {reinterpret_cast<const char*>(&order), sizeof order}, text);
    }
    bool IsBusy() const;
    std::string Finish(); // waits for the end of the last order
    template <class Result>
    Result Finish() {
        return FromBytes<Result>(Finish());
    }

    template <class Order>
    auto Do(const Order& order, std::string_view text = {}) {
        using Result = std::invoke_result_t<Order, Guest&>;
        Begin(order, text);
        std::string answer = Finish();
        if constexpr (std::is_same_v<Result, std::string>) {
            return answer;
        } else if constexpr (!std::is_void_v<Result>) {
            return FromBytes<Result>(answer);
        }
    }

private:
    friend class Guest;
    using Handler = std::string (*)(Guest&, std::string_view captures);

    template <class T>
    static T FromBytes(std::string_view bytes) {
        std::array<char, sizeof(T)> copy;
        std::memcpy(copy.data(), bytes.data(), sizeof(T));
        return std::bit_cast<T>(copy);
    }
    template <class Order>
    static std::string Obey(Guest& guest, std::string_view captures) {
        using Result = std::invoke_result_t<Order, Guest&>;
        const Order order = FromBytes<Order>(captures);
        if constexpr (std::is_void_v<Result>) {
            return order(guest), "";
        } else if constexpr (std::is_same_v<Result, std::string>) {
            return order(guest);
        } else {
            const Result result = order(guest);
            return {reinterpret_cast<const char*>(&result), sizeof result};
        }
    }
    void Send(Handler handler, std::string_view captures, std::string_view text);

    Player& ours;
    std::string server;
    engine::Path folder;
    int process = 0;
    int line = -1; // a socket that keeps messages apart
};

} // namespace Lotmark
