#pragma once

#include "engine/base/Quaternion.h"
#include "engine/base/Random.h"
#include "framework/core/config/ConfigNode.h"

namespace DefinedSpots {

enum class PropSize { small = 1, medium = 2, big = 3, staticCar = 4 };

// Where one prop may stand.
struct PositionData {
    engine::Vector3 position;
    engine::Quaternion rotation;
};

// Places for props that are all the same. Of each job only one size is used.
struct PropsGroupData {
    using Positions = std::vector<PositionData>;

    Positions bigPropsPositions, mediumPropsPositions, smallPropsPositions, staticCarPositions;

    // Of one of the sizes that have any; empty when none has.
    std::pair<Positions, PropSize> GetRandomSizePositions(engine::Random& random) const;
};

// A place at which a generated mission may start, pass or end.
struct DefinedSpotData {
    std::string name;
    engine::Vector3 position;
    engine::Quaternion rotation;
    engine::Vector3 size;
    std::vector<PropsGroupData> propsGroups;
};

// Spots that lie together. A route takes one of them, and as its end passes the way in first.
class DefinedSpotsGroupData : public engine::Described {
    DESCRIBED(DefinedSpotsGroupData)

public:
    int uniqueIdentifier = -1;
    std::string name;
    std::vector<std::string> types; // what it serves as
    std::vector<DefinedSpotData> wayInSpots, wayOutSpots, definedSpots;

    engine::Vector3 Position() const {
        return (wayInSpots.empty() ? definedSpots : wayInSpots).at(0).position;
    }
};

// The town's spots, and the props that may stand around them.
class DefinedSpotsConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(DefinedSpotsConfigNode)

public:
    static constexpr const char* configKey = "DefinedSpotsConfigNode";

    engine::Vector3 smallPropsSize, mediumPropsSize, bigPropsSize, staticCarSize; // metres
    std::vector<std::string> smallProps, mediumProps, bigProps, staticCar;        // paths of templates
    std::vector<std::string> GroupTypes;
    std::vector<engine::Ref<DefinedSpotsGroupData>> definedSpotsGroups;

    std::string Key() const override { return configKey; }
};

} // namespace DefinedSpots
