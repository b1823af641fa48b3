#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector3.h"
#include "framework/core/config/ConfigNode.h"
#include "game/garage/customizing/PartType.h"

#include <span>

namespace engine {
class Mesh;
class Texture;
} // namespace engine

namespace Lotmark::Customization {

// A place on a part at which another one is fixed, in the axes of the car's body.
struct Attachment {
    engine::Vector3 Position;
    engine::Vector3 Rotation; // degrees
    engine::Vector3 Scale = {1, 1, 1};
};

struct PartData {
    std::string DisplayName; // key of a text
    std::string objectPath;  // empty: the choice of having no such part
};

struct MeshData : PartData {
    std::vector<Attachment> Attachments; // a rear bumper's carry the exhausts

    engine::Ref<engine::Mesh> Mesh() const; // none when it is missing
};

struct DecalData : PartData {
    engine::Ref<engine::Texture> Decal() const; // none when it is missing
};

// All that one model of car can be put together from.
struct CompatibileParts {
    std::string CarID;
    MeshData body, brakeLights, leftBlinker, rightBlinker, plates, interior, window, lamps;
    std::vector<MeshData> frontBumpers, rearBumpers, skirts, exhausts, hoods, spoilers;
    std::vector<MeshData> rims; // empty: the shared ones
    std::vector<DecalData> decals;
    std::vector<engine::Color> bodyColors, rimColors; // they come before the shared ones

    std::span<const MeshData> Meshes(PartType type) const;
    int Count(PartType type) const;
};

// The visible parts of all cars, and the wheels and colours that they share.
class CompatibilePatsConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(CompatibilePatsConfigNode)

public:
    static constexpr std::string_view configKey = "CompatibilePartsConfigKey";
    std::string Key() const override { return std::string(configKey); }

    std::vector<CompatibileParts> parts;
    std::vector<MeshData> tires, brakes, rims;
    std::vector<engine::Color> bodyColors, rimColors;

    const CompatibileParts* GetCarParts(std::string_view carID) const; // may be none; not to be kept
};

} // namespace Lotmark::Customization
