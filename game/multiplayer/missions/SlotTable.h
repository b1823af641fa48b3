#pragma once

#include "framework/networking/NetworkingTypes.h"

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Lotmark {

// Who holds which slot of a joint mission. It is a property of the room, and only the master writes it.
struct SlotTable {
    static constexpr std::string_view keyPrefix = "_mrp_"; // the mission's identifier follows
    static constexpr int nobody = -1;

    std::array<int, 4> actors = {nobody, nobody, nobody, nobody};

    // None unless it is four numbers.
    static std::optional<SlotTable> Of(const Nembrio::Networking::Value& value);
    static std::optional<SlotTable> Read(const std::string& missionId);
    static std::vector<std::string> MissionsOfRoom(); // that have one
    Nembrio::Networking::Value ToValue() const;
    void Write(const std::string& missionId) const; // an empty one is removed

    bool Holds(int actorID) const;
    [[nodiscard]] bool Seat(int actorID); // in the first free slot, unless he has one
    bool Move(int actorID, int slot);     // only who has a slot, and only to a free one
    void Free(int actorID);

    bool operator==(const SlotTable&) const = default;
};

} // namespace Lotmark
