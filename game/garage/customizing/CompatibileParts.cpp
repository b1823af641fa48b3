/*
 * Answers what a car can be built from: finds its entry by id, picks the meshes for a part type
 * and loads the asset behind a path. Entries hold paths, and the asset is asked for when Mesh or
 * Decal is called. Lists and entries are handed out as views and pointers into the node's own
 * vectors, so they hold only while the node lives and those vectors stay unchanged.
 */
#include "game/garage/customizing/CompatibileParts.h"

#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"

namespace Lotmark::Customization {

using namespace engine;

DESCRIBE(PartType) {
    c.VALUE(HOOD).VALUE(FRONT_BUMPER).VALUE(REAR_BUMPER).VALUE(RIMS).VALUE(SKIRTS).VALUE(DECALS);
    c.VALUE(EXHAUST).VALUE(SPOILER).VALUE(TIRES).VALUE(REGISTRATION).VALUE(BRAKES);
}

DESCRIBE(Attachment) {
    c.FIELD(Position).FIELD(Rotation).FIELD(Scale);
}

DESCRIBE(PartData) {
    c.FIELD(DisplayName).FIELD(objectPath);
}

DESCRIBE(MeshData) {
    c.Base<PartData>().FIELD(Attachments);
}

DESCRIBE(DecalData) {
    c.Base<PartData>();
}

DESCRIBE(CompatibileParts) {
    c.FIELD(CarID).FIELD(body).FIELD(brakeLights).FIELD(leftBlinker).FIELD(rightBlinker).FIELD(plates);
    c.FIELD(interior).FIELD(window).FIELD(lamps).FIELD(frontBumpers).FIELD(rearBumpers).FIELD(skirts);
    c.FIELD(exhausts).FIELD(hoods).FIELD(spoilers).FIELD(rims).FIELD(decals);
    c.FIELD(bodyColors).FIELD(rimColors);
}

DESCRIBE(CompatibilePatsConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(parts).FIELD(tires).FIELD(brakes).FIELD(rims);
    c.FIELD(bodyColors).FIELD(rimColors);
}

Ref<engine::Mesh> MeshData::Mesh() const {
    return objectPath.empty() ? nullptr : resources.Load<engine::Mesh>(objectPath);
}

Ref<Texture> DecalData::Decal() const {
    return objectPath.empty() ? nullptr : resources.Load<Texture>(objectPath);
}

// For RIMS this is the car's own list only; CarSettings::Choices adds the fallback to the shared
// one.
std::span<const MeshData> CompatibileParts::Meshes(PartType type) const {
    switch (type) {
    case PartType::HOOD: return hoods;
    case PartType::FRONT_BUMPER: return frontBumpers;
    case PartType::REAR_BUMPER: return rearBumpers;
    case PartType::RIMS: return rims;
    case PartType::SKIRTS: return skirts;
    case PartType::EXHAUST: return exhausts;
    case PartType::SPOILER: return spoilers;
    // Decals are not MeshData, and tyres and brakes are not listed by car, so these types come out
    // empty.
    default: return {};
    }
}

int CompatibileParts::Count(PartType type) const {
    // Decals are counted in their own vector, as Meshes would make them 0.
    return int(type == PartType::DECALS ? decals.size() : Meshes(type).size());
}

const CompatibileParts* CompatibilePatsConfigNode::GetCarParts(std::string_view carID) const {
    // The id must match exactly, and the first of two entries with the same id wins.
    auto found = std::ranges::find(parts, carID, &CompatibileParts::CarID);
    return found == parts.end() ? nullptr : &*found;
}

} // namespace Lotmark::Customization
