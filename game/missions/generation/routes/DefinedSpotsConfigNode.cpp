/*
 * Describes the town's spots for the config and draws the prop size that a job uses at a group of
 * places. The places come back together with their size, so that the caller can choose a model
 * that fits them.
 */
#include "game/missions/generation/routes/DefinedSpotsConfigNode.h"

namespace DefinedSpots {

using namespace engine;

DESCRIBE(PositionData) {
    c.FIELD(position).FIELD(rotation);
}
DESCRIBE(PropsGroupData) {
    c.FIELD(bigPropsPositions).FIELD(mediumPropsPositions).FIELD(smallPropsPositions);
    c.FIELD(staticCarPositions);
}
DESCRIBE(DefinedSpotData) {
    c.FIELD(name).FIELD(position).FIELD(rotation).FIELD(size).FIELD(propsGroups);
}
DESCRIBE(DefinedSpotsGroupData) {
    c.Base<Described>().FIELD(uniqueIdentifier).FIELD(name).FIELD(types);
    c.FIELD(wayInSpots).FIELD(wayOutSpots).FIELD(definedSpots);
}
DESCRIBE(DefinedSpotsConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(smallPropsSize).FIELD(mediumPropsSize).FIELD(bigPropsSize).FIELD(staticCarSize);
    c.FIELD(smallProps).FIELD(mediumProps).FIELD(bigProps).FIELD(staticCar);
    c.FIELD(GroupTypes).FIELD(definedSpotsGroups);
}

std::pair<PropsGroupData::Positions, PropSize> PropsGroupData::GetRandomSizePositions(Random& random) const {
    std::vector<std::pair<Positions, PropSize>> sizes = {{bigPropsPositions, PropSize::big},
                                                         {mediumPropsPositions, PropSize::medium},
                                                         {smallPropsPositions, PropSize::small},
                                                         {staticCarPositions, PropSize::staticCar}};
    // Sizes without places leave before the draw, so it cannot land on one. With 5 big places, 1
    // small and no others, two entries remain, and each is as likely as the other whatever its
    // number of places.
    std::erase_if(sizes, [](const auto& size) { return size.first.empty(); });
    // The size has no meaning here: without places no prop is put down.
    if (sizes.empty()) return {{}, PropSize::small};
    return sizes[random.Range(0, int(sizes.size()))];
}

} // namespace DefinedSpots
