#pragma once

#include "engine/base/Vector2.h"
#include "engine/scene/Component.h"

namespace TrafficSystem {

class CrossroadSegment;
class TrafficLineGroup;
class TrafficPoint;

enum class PavementConnectionType { None, Simple, FourSide };

// A crossroad: the lanes that meet there and its lights.
class TrafficCrossing : public engine::Component {
    DESCRIBED(TrafficCrossing)

public:
    using Groups = std::vector<engine::Handle<TrafficLineGroup>>;

    bool allwaysGreen = false;               // it has no lights
    engine::Vector2 connectionRange{10, 10}; // its footprint along its x and z, metres
    Groups leftSideIncomming, rightSideIncomming, topSideIncomming, bottomSideIncomming;
    Groups leftSideOutgoing, rightSideOutgoing, topSideOutgoing, bottomSideOutgoing;
    std::vector<engine::Handle<CrossroadSegment>> crossroadSegments; // in the order of CrossroadSide
    float GreenLightTime = 10;                                       // seconds
    float YellowLightTime = 2;
    float AllRedLightTime = 2;
    int _framesDelay = 3; // between two looks at who may turn right on red

    // For the rules by which the player is judged.
    bool checkForBlinkers = true;
    bool skipWithCustom = false;

    // For tools that make crossroads.
    float curvePointMultipler = 1;
    std::vector<engine::Handle<TrafficPoint>> outgoingPoints;
    std::array<engine::Handle<TrafficLineGroup>, 4> pavementConnections;
    PavementConnectionType pavementConnectionType = PavementConnectionType::None;
};

} // namespace TrafficSystem
