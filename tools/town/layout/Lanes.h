#pragma once

#include "tools/town/layout/Areas.h"

namespace town {

enum class Network { Traffic, GPS, Pavement };
enum class Turn { Left, Right, Straight };

// How one gets from a pose to the next: straight, or by a curve that a third point pulls aside.
struct Transition {
    std::optional<Vector3> control;
    float length = 0; // metres

    static Transition Between(const Pose& a, const Pose& b, bool isCurved);
};

// What becomes one TrafficLineGroup.
struct Lane {
    struct Point {
        Pose pose;
        Transition transition; // from the point before
    };
    struct Link {
        const Lane* to;
        Turn turn;
        Transition transition;
    };

    Network network = Network::Traffic;
    std::string guid{};
    std::string section{}; // GPS lanes of one section run side by side
    const Origin* origin = nullptr;
    const Way* way = nullptr; // none in a yard
    int number = 0;
    float limit = 0;        // km/h
    float from = 0, to = 0; // along its way
    std::vector<Point> points{};
    std::vector<Link> links{};
    const Junction* crossing = nullptr; // at which it ends
    std::optional<int> incomingSide{}, outgoingSide{};

    float Length() const;
    void Append(const Pose& pose, bool isCurved = false);
    void LinkTo(const Lane& next, Turn turn);
};

// The three networks of a town: for traffic, for the GPS, and for people who keep to lanes.
class Lanes {
public:
    Lanes(const Streets& streets, const std::deque<Site>& sites, const Areas& areas);
    Lanes(const Lanes&) = delete;

    // The traffic lane of a way.
    const Lane& Of(const Way& way, int number) const {
        return *chains.at({Network::Traffic, &way})[number][0];
    }

    std::deque<Lane> all;

private:
    using Chain = std::vector<Lane*>; // the groups of one lane between two junctions

    Lane& AddOnWay(Network network, const Way& way, int number);
    void AddTraffic(const Way& way);
    void AddGps(const Way& way, const std::deque<Site>& sites);
    void AddYard(const Site& site);
    bool JoinYard(const Site& site, const Way& way, const Lane& first, Lane& last);
    void JoinAt(const Junction& junction, Network network);
    void AddPavements(const Streets& streets, const Areas& areas);

    std::map<std::pair<Network, const Way*>, std::vector<Chain>> chains; // by the lane's number
};

} // namespace town
