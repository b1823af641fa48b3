#pragma once

#include "engine/online/link/Seal.h"
#include "server/Bus.h"
#include "server/Doors.h"

namespace server {

// The other servers. Each tells the rest every second where it is, and whose door it finds shut, so that a
// server knows who has ended, and whether it is alone by mistake.
class Neighbours {
public:
    using Time = engine::online::Time;
    struct Self {
        std::string id; // of this process
        std::string region;
        engine::online::Endpoint address;
        engine::Path keyFile;
    };

    // Both must outlast it.
    Neighbours(Bus&, const engine::online::Seal&, Self);

    // Players by the alias of where they can meet.
    using Crowds = std::map<std::string, std::int32_t>;

    bool IsWord(const Bus::Message&) const;
    void TakeWord(const Bus::Message&, Time now);
    void Advance(Time now);
    bool IsDueToSpeak(Time now) const { return now >= nextWord && bus.IsUp(); }
    void Speak(const Crowds& ours, Time now);

    int PlayersIn(const std::string& crowd) const; // on all other servers

    // Whether this process would have been heard if it still ran.
    bool HasEnded(const std::string& id, Time now) const;
    // For the operator: how many there are, and what is wrong with this server's settings.
    std::string Summary() const;
    std::vector<std::string> Complaints(Time now) const;

    Doors doors;

private:
    enum class Kind : std::uint8_t { OtherKey, OtherRegion, Partner, Count };
    struct Neighbour {
        Kind kind = Kind::OtherKey;
        Time heard{};
        engine::online::Endpoint address = {};
        bool missesUs = false; // he finds our door shut
        Crowds crowds = {};
    };

    std::size_t Count(Kind) const;

    Bus& bus;
    const engine::online::Seal& seal;
    const Self self;
    std::map<std::string, Neighbour> others; // by id
    Time lastAdvance{};
    Time listeningSince{}; // without a gap
    Time nextWord{};
};

} // namespace server
