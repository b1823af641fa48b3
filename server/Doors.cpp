#include "server/Doors.h"

#include "engine/base/Log.h"
#include "engine/online/link/Dialer.h"
#include "engine/online/link/KeyPair.h"

#include <algorithm>
#include <utility>

namespace server {

using namespace engine;
using namespace engine::online;
using namespace std::chrono_literals;

namespace {

constexpr Time KnockInterval = 15s, KnockPause = 2s; // the second in case of doubt
constexpr Time LookInterval = 100ms;                 // a knock has a thread of its own, and may hold its lock
constexpr Time TryInterval = 30s;
constexpr Time Memory = 10s;
// Where somebody has just got in, one who says that he did not only brings on the next knock.
constexpr Time ProofLife = 20s;

} // namespace

Doors::Doors(Path given) : keyFile(std::move(given)), key(KeyPair::OfFile(keyFile).Public()) {}

Doors::~Doors() {
    for (auto& [address, door] : doors)
        if (door.knock) door.knock->Close();
}

void Doors::Note(const Endpoint& address, Time now) {
    doors[address].noted = now;
}

void Doors::NoteMove(const Endpoint& address, bool hasArrived, Time now) {
    auto found = doors.find(address);
    if (found == doors.end()) return;
    Door& door = found->second;
    door.isKnownToPlayers = hasArrived;
    door.isShut = !hasArrived && (door.isShut || now - door.opened > ProofLife);
    hasArrived ? door.opened = now : door.nextKnock = std::max(now, door.opened + KnockPause);
}

void Doors::Advance(Time now) {
    if (now < nextLook) return;
    nextLook = now + LookInterval;
    std::erase_if(doors, [now](const auto& entry) {
        const Door& door = entry.second;
        if (now - door.noted < Memory) return false;
        if (door.knock) door.knock->Close();
        return true;
    });
    for (auto& [address, door] : doors) {
        if (door.knock)
            TakeKnock(address, door, now);
        else if (now >= door.nextKnock)
            Knock(address, door, now);
    }
}

void Doors::Knock(const Endpoint& address, Door& door, Time now) {
    door.nextKnock = now + KnockInterval;
    door.knock = DialServers({{"", {address.HostText(), address.port, key}}}, keyFile);
}

void Doors::TakeKnock(const Endpoint& address, Door& door, Time now) {
    Carrier::Status status = door.knock->CurrentStatus();
    if (!status.wasOpened && !status.end) return;
    std::exchange(door.knock, {})->Close();
    bool isOpen = status.wasOpened || status.end == Cause::MaxCcuReached;
    isOpen ? door.opened = now : door.nextKnock = now + KnockPause;
    door.isShut = !isOpen && !door.isKnownToPlayers;
    if (door.isShut == std::exchange(door.isReported, door.isShut)) return;
    std::string place = "the server at " + address.HostText() + " port " + std::to_string(address.port);
    door.isShut ? LogWarning("No answer from " + place + ". Players are sent to others.")
                : LogInfo("Players are sent to " + place + " again.");
}

bool Doors::IsShut(const Endpoint& address) const {
    auto found = doors.find(address);
    return found != doors.end() && found->second.isShut;
}

bool Doors::MayTry(const Endpoint& address, Time now) {
    if (!IsShut(address)) return true;
    Door& door = doors.at(address);
    if (now < door.nextTry) return false;
    door.nextTry = now + TryInterval;
    return true;
}

} // namespace server
