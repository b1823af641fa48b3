/*
 * Keeps a table of the other servers, built from the sealed words that they publish about
 * themselves, and publishes this server's own word. TakeWord replaces the entry of the sender,
 * Advance drops entries that have gone quiet, and the const questions only read what is left. That
 * an id is absent means something only after a long enough time of listening without a gap, so
 * Advance has to run at least once a second: a longer pause starts that time anew.
 */
#include "server/Neighbours.h"

#include "engine/online/wire/WireReader.h"
#include "engine/online/wire/WireWriter.h"

#include <algorithm>
#include <utility>

namespace server {

using namespace engine;
using namespace engine::online;
using namespace std::chrono_literals;

namespace {

constexpr Time WordInterval = 1s;
// At one word a second, about four in a row can get lost before their sender counts as gone.
constexpr Time LongestSilence = 5s; // of one who runs
constexpr Time LongestGap = 1s;     // between two looks, else something may have been missed
constexpr std::size_t MostNeighbours = 1000;
// In one word, whose length the bus limits: those whose door is shut, and crowds.
constexpr std::size_t MostNamed = 60, MostCrowds = 30;

const std::string Subjects = "rooms.here.";

} // namespace

Neighbours::Neighbours(Bus& bus, const Seal& seal, Self given)
    : doors(given.keyFile), bus(bus), seal(seal), self(std::move(given)) {
    bus.Subscribe(Subjects + "*");
}

bool Neighbours::IsWord(const Bus::Message& message) const {
    return message.subject.starts_with(Subjects);
}

void Neighbours::TakeWord(const Bus::Message& message, Time now) {
    std::string id = message.subject.substr(Subjects.size());
    auto known = others.find(id);
    // A full table turns away new ids only; servers already in it are still refreshed.
    if (known == others.end() && others.size() >= MostNeighbours) return;
    // Speak closes its word with the same subject, so both sides must build it alike.
    std::optional<Bytes> plain = seal.Open(message.bytes, message.subject);
    if (!plain) { // anybody can write under the id of a partner
        // A new id gets an entry of the default kind, OtherKey. A known partner or server of
        // another region is neither refreshed nor downgraded by such a word, so he still runs out
        // unless his own words arrive.
        if (known == others.end() || known->second.kind == Kind::OtherKey) others[id].heard = now;
        return;
    }
    std::string region, host;
    std::vector<std::string> missed;
    std::int32_t port = 0;
    Crowds crowds;
    // The fields must stand in the order in which Speak encodes them. The port travels as 32 bits
    // and is checked before the cast, which would turn 70000 into 4464.
    if (!WireReader(*plain).ReadLast(region, host, port, missed, crowds) ||
        !std::in_range<std::uint16_t>(port))
        return;
    std::optional<Endpoint> address = Endpoint::OfNumbers(host, std::uint16_t(port));
    if (!address) return;
    bool isPartner = region == self.region;
    // The whole entry is replaced, so missesUs ends with the first word that no longer names us,
    // and crowds that he no longer tells are gone.
    others[id] = {isPartner ? Kind::Partner : Kind::OtherRegion, now, *address,
                  std::ranges::count(missed, self.id) > 0, std::move(crowds)};
    if (isPartner && *address != self.address) doors.Note(*address, now);
}

void Neighbours::Advance(Time now) {
    // Looks at 10 s and 11.5 s are 1.5 s apart, so listening counts from 11.5 s. While the bus is
    // down it counts from now at each look.
    if (!bus.IsUp() || now - std::exchange(lastAdvance, now) > LongestGap) listeningSince = now;
    doors.Advance(now);
    std::erase_if(others, [now](const auto& other) { return now - other.second.heard > LongestSilence; });
}

void Neighbours::Speak(const Crowds& ours, Time now) {
    nextWord = now + WordInterval;
    std::vector<std::string> missed;
    // Goes in the order of the ids: with 70 shut doors the last 10 stay untold.
    for (const auto& [id, other] : others)
        if (other.kind == Kind::Partner && doors.IsShut(other.address) && missed.size() < MostNamed)
            missed.push_back(id);
    Crowds told;
    for (const auto& crowd : ours)
        if (told.size() < MostCrowds) told.insert(crowd);
    std::string subject = Subjects + self.id;
    WireWriter writer;
    ByteView word =
        writer.Encode(self.region, self.address.HostText(), std::int32_t(self.address.port), missed, told);
    bus.Publish({subject, {}, seal.Close(word, subject)});
}

int Neighbours::PlayersIn(const std::string& crowd) const {
    int players = 0;
    // Crowds of other regions count too; an entry with another key has none.
    for (const auto& [id, other] : others)
        if (auto found = other.crowds.find(crowd); found != other.crowds.end()) players += found->second;
    return players;
}

bool Neighbours::HasEnded(const std::string& id, Time now) const {
    // Absence proves nothing until a running server would have been heard. When listening since 20
    // s, an unknown id has not ended at 24 s, but has at 25.1 s.
    return id != self.id && !others.contains(id) && now - listeningSince > LongestSilence;
}

std::size_t Neighbours::Count(Kind kind) const {
    return std::ranges::count(others, kind, [](const auto& other) { return other.second.kind; });
}

std::string Neighbours::Summary() const {
    return std::string("NATS ") + (bus.IsUp() ? "up" : "down") + ", other servers " +
           std::to_string(Count(Kind::Partner)) + ", of other regions " +
           std::to_string(Count(Kind::OtherRegion)) + ", with another key " +
           std::to_string(Count(Kind::OtherKey));
}

std::vector<std::string> Neighbours::Complaints(Time now) const {
    std::vector<std::string> complaints;
    // Right after the start or a gap the table may be empty without any mistake in the settings,
    // so nothing is said for the first five seconds.
    if (!bus.IsUp() || now - listeningSince < LongestSilence) return complaints;
    if (Count(Kind::Partner) == 0)
        complaints.push_back("This server is alone: no other of region \"" + self.region +
                             "\" with its key is heard. Heard are " + std::to_string(Count(Kind::OtherKey)) +
                             " with another key file, and " + std::to_string(Count(Kind::OtherRegion)) +
                             " of other regions.");
    std::string address = self.address.HostText() + " port " + std::to_string(self.address.port);
    if (std::ranges::any_of(others, [&](const auto& other) {
            return other.second.kind == Kind::Partner && other.second.address == self.address;
        }))
        complaints.push_back("Another server also says that players reach it at " + address +
                             ": look at --public of both.");
    auto missing = std::ranges::count_if(others, [](const auto& other) { return other.second.missesUs; });
    if (missing > 0)
        complaints.push_back("Players are not sent here: other servers (" + std::to_string(missing) +
                             ") get no answer at " + address + ": look at --public and the firewall.");
    return complaints;
}

} // namespace server
