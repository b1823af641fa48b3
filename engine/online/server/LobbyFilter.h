#pragma once

#include "engine/online/Room.h"

#include <optional>

namespace engine::online {

// The query of a random join: conditions on a room's properties, joined by AND.
class LobbyFilter {
public:
    // None for a text that is too long or asks for too much, or anything but `key = x`, `key IN (x, y)` and
    // `key BETWEEN 1 AND 2`, where x and y are ints or 'texts'.
    static std::optional<LobbyFilter> Parse(std::string_view query);

    // Properties beyond the keys count as missing.
    bool Matches(const Properties&, const std::vector<std::string>& keys) const;

private:
    class Parser;
    struct Condition {
        std::string key;
        Values choices; // or the two ends of a range
        bool isRange = false;

        bool Accepts(const Value&) const;
    };

    std::vector<Condition> conditions;
};

} // namespace engine::online
