/*
 * Walks through a finished town and reports what would strand a driver or a walker. CheckTown
 * first tests the links and the connectedness of each lane network, then holds sites and lane
 * points against the ground, and at last examines the walks. Lanes and walk points are both
 * reduced to a Graph of indices, so that FindCutOff serves the two. A failure is raised through
 * the Origin of the offending part, which ties the message to the place it came from.
 */
#include "tools/town/ground/Checks.h"

#include "tools/town/layout/Walks.h"

namespace town {

using namespace engine;

namespace {

using Graph = std::vector<std::vector<int>>;

// A node that can't be reached from the first, or from which the first can't be.
std::optional<int> FindCutOff(const Graph& graph) {
    // Reaching every node from node 0, both along the edges and against them, proves that any node
    // leads to any other by way of node 0. One direction alone would miss a lane that can be left
    // but not entered.
    Graph backwards(graph.size());
    for (size_t node = 0; node < graph.size(); node++) {
        for (int next : graph[node]) backwards[next].push_back(int(node));
    }
    for (const Graph* edges : {&graph, &std::as_const(backwards)}) {
        std::vector<bool> isReached(graph.size());
        // The round brackets make a list of one element, which is 0, the node to start from. An
        // empty graph starts with nothing open and so has nothing cut off.
        for (std::vector<int> open(graph.empty() ? 0 : 1); !open.empty();) {
            int node = open.back();
            open.pop_back();
            if (!isReached[node]) open.insert(open.end(), (*edges)[node].begin(), (*edges)[node].end());
            isReached[node] = true;
        }
        auto missed = std::find(isReached.begin(), isReached.end(), false);
        if (missed != isReached.end()) return int(missed - isReached.begin());
    }
    return {};
}

void CheckLinks(const Lane& lane) {
    if (lane.links.empty()) lane.origin->Fail("the lane " + lane.guid + " leads nowhere");
    for (const Lane::Link& link : lane.links) {
        // Sides count round the crossing in the order in which a right turn comes first. A lane
        // that comes in on side 3 and turns right must go out on side (3 + 1) % 4 = 0, and
        // straight on it is (3 + 2) % 4 = 1. The incoming side is read only for lanes on a
        // crossing.
        int arms = link.turn == Turn::Right ? 1 : link.turn == Turn::Straight ? 2 : 3;
        bool turnsWrongly = lane.crossing && lane.network != Network::Pavement &&
                            link.to->outgoingSide != (*lane.incomingSide + arms) % 4;
        if (link.to->network != lane.network || link.transition.length <= 0 || turnsWrongly)
            lane.origin->Fail("the lane " + lane.guid + " is joined wrongly to " + link.to->guid);
    }
}

void CheckNetwork(const Town& town, Network network) {
    std::vector<const Lane*> lanes;
    std::map<std::string, int> numbers;
    for (const Lane& lane : town.lanes.all) {
        if (lane.network != network) continue;
        if (!numbers.emplace(lane.guid, int(lanes.size())).second)
            lane.origin->Fail("two lanes are called " + lane.guid);
        lanes.push_back(&lane);
    }
    Graph graph;
    for (const Lane* lane : lanes) {
        // This comes before the lookup of numbers, which holds the guids of this network only: a
        // link into another network is reported here with its lane, instead of as a missing key in
        // at().
        CheckLinks(*lane);
        std::vector<int>& next = graph.emplace_back();
        for (const Lane::Link& link : lane->links) next.push_back(numbers.at(link.to->guid));
    }
    if (std::optional<int> lost = FindCutOff(graph))
        lanes[*lost]->origin->Fail("no way leads between the lanes " + lanes[*lost]->guid + " and " +
                                   lanes[0]->guid);
}

void CheckFooting(const Ground& ground, const Pose& pose, const Origin& origin) {
    std::optional<float> height = ground.HeightAt(pose.at);
    // Five centimetres are allowed between the height a pose was planned with and the ground's
    // faces, which follow the relief only roughly.
    if (!height || std::abs(*height - pose.height) > 0.05f)
        origin.Fail("there is no ground at " + Written(pose.Position()));
}

void CheckWalks(const Town& town) {
    std::vector<WalkPoint> points = LayOutWalks(town.streets, town.sites);
    Graph graph;
    for (const WalkPoint& point : points) {
        // Neighbours are already indices into points, so they serve as edges unchanged.
        graph.push_back(point.neighbours);
        if (!town.areas.walkable.Contains(point.pose.at))
            point.origin->Fail("nobody can walk at " + Written(point.pose.at));
        for (int next : point.neighbours) {
            float metres = Distance(point.pose.at, points[next].pose.at);
            if (metres < 3 || metres > 50)
                point.origin->Fail("a walk of " + Written(metres) + " m begins at " + Written(point.pose.at));
        }
    }
    if (std::optional<int> lost = FindCutOff(graph))
        points[*lost].origin->Fail("its pavement is cut off from the others");
}

void CheckSite(const Town& town, const Ground& ground, const Site& site) {
    const Origin& origin = site.plan->origin;
    for (const Spot& spot : site.spots) {
        CheckFooting(ground, town.Find(spot.name, origin).pose, origin);
        if (town.DistanceToGps(spot.pose.at) > 40)
            origin.Fail(spot.name + " lies more than 40 m from the GPS's lanes");
    }
    if (!site.HasYard()) return;
    Region yard(site.frame.Around(site.plan->yard.x, site.plan->yard.y));
    // Region works in whole millimetres, so a yard that merely touches its neighbour leaves an
    // empty intersection, while a real overlap leaves a ring.
    bool isFree = (yard & (town.areas.streets + town.areas.pavements)).IsEmpty() &&
                  (yard - town.areas.reachable).IsEmpty();
    // The site is told from the others by its address, so it must be an element of town.sites and
    // not a copy.
    for (const Site& other : town.sites) isFree &= &other == &site || (yard & other.Yard()).IsEmpty();
    if (!isFree) origin.Fail("its yard runs into a street, another yard, water or the edge");
}

} // namespace

void CheckTown(const Town& town, const Ground& ground) {
    for (Network network : {Network::Traffic, Network::GPS, Network::Pavement}) CheckNetwork(town, network);
    for (const Site& site : town.sites) CheckSite(town, ground, site);
    for (const Lane& lane : town.lanes.all) {
        for (const Lane::Point& point : lane.points) {
            // Beyond grows outwards and is negative inside, so lanes have to keep 5 m away from
            // the edge.
            if (town.relief.Beyond(point.pose.at) > -5)
                lane.origin->Fail("it leaves the town at " + Written(point.pose.at));
            CheckFooting(ground, point.pose, *lane.origin);
        }
    }
    CheckWalks(town);
}

} // namespace town
