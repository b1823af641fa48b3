#pragma once

#include <array>
#include <chrono>
#include <cstdint>

namespace engine::online {

// A span, or a moment on a steady clock that began at any time.
using Time = std::chrono::microseconds;
inline Time SteadyNow() {
    return std::chrono::duration_cast<Time>(std::chrono::steady_clock::now().time_since_epoch());
}

// Ed25519. A player is his key, and so is a server.
using PublicKey = std::array<std::uint8_t, 32>;

// Grows with everything that the server accepts, so that a client can tell a late snapshot.
using Order = std::uint64_t;

// A message from a client begins with one of these; its fields follow.
enum class Request : std::uint8_t {
    Hello,        // application, version, region
    JoinRandom,   // lobby, query, capacity, avoided room
    Create,       // RoomOptions
    JoinOrCreate, // name, RoomOptions
    Rejoin,       // name
    Reopen,       // name, RoomOptions: rejoin it, or open it anew if it is gone
    Leave,        // keep the seat
    SetGroup,     // group, receive
    SetMaster,    // actor
    Write,        // Write; answered by the same as a notice, or by Refused
    Call,         // target, name, values
    Event,        // target, code, value
    SeekCompany,  // would he find others elsewhere? Answered only if so
    Count,        // in the lobby: how many play here?
};

// A message from the server begins with one of these, its sender and its Order.
enum class Notice : std::uint8_t {
    Joined, // Room; the sender is the player himself
    JoinFailed,
    Left,
    Presence, // Presence of the sender, master
    Master,   // actor
    Write,    // Write
    Refused,  // the oldest write that has no answer yet
    Call,     // name, values
    Event,    // code, value
    Redirect, // host in numbers, port: he is to ask for the same there
    Count,    // players
    Company,  // there is a free seat where others play
    Friends,  // they have a room of this name elsewhere, which he finds when he asks for it again
};

enum class Presence : std::uint8_t { Active, Inactive, Gone };

// A datagram begins with one of these.
enum class DatagramKind : std::uint8_t {
    // Up: messages sent so far, tick, and for each snapshot view, group, bytes.
    // Down: for each snapshot view, sender, Order, bytes.
    Snapshots,
    // Up: the client's time. Down: that, and the server's.
    Probe,
};

namespace limits {
constexpr std::size_t KiB = 1024;

constexpr int PlayersPerRoom = 32;
constexpr int PlayersPerServer = 1000;
constexpr int PlayersPerAddress = 32;
constexpr int LastActor = 16776; // his view ids are the last that a float holds exactly
constexpr int OwnViews = 32;
constexpr int SceneViews = 500; // made by one master, so that the next finds free ids
constexpr int RoomsPerKey = 2;
constexpr int RoomsPerAddress = 32;

constexpr int EmptyRoomLife = 15'000; // ms, as the next
constexpr int SeatTime = 30'000;

constexpr int FilterKeys = 16;
constexpr int FilterConditions = 8;
constexpr int FilterChoices = 32; // of all conditions

constexpr int Nesting = 4;
constexpr std::size_t Name = 128; // bytes, as all below
constexpr std::size_t FilterKey = 32;
constexpr std::size_t Filter = 512;
constexpr std::size_t Snapshot = 256;
constexpr std::size_t Message = 16 * KiB;
constexpr std::size_t MasterMessage = 256 * KiB;
constexpr std::size_t ServerMessage = 768 * KiB; // a room with all its properties
constexpr std::size_t PlayerProperties = 16 * KiB;
constexpr std::size_t RoomProperties = 64 * KiB;
constexpr std::size_t RoomPropertiesOfNonMasters = 8 * KiB;
constexpr std::size_t AllProperties = 64 * KiB * KiB; // of all rooms together
constexpr std::size_t Crowd = 32 * KiB;               // unread by one player; then the others must speak less
constexpr std::size_t Unread = 128 * KiB;             // by one player; he must not stay behind so far
} // namespace limits

} // namespace engine::online
