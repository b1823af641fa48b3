/*
 * Holds the settings of the physics world and the table of which layers meet. The table has one
 * row of 32 bits for each layer, is read from layers.xml at its first use and can then be changed
 * by IgnoreLayers. It is kept symmetric, so either layer of a pair may be asked about the other.
 * Changes that affect bodies already in the world are reported to PhysicsWorld.
 */
#include "engine/physics/PhysicsSettings.h"

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/physics/world/PhysicsWorld.h"
#include "engine/scene/TemplateReader.h"

namespace engine {

namespace {

using Table = std::array<std::uint32_t, 32>;

// Two layers meet when each lists the other; without a list a layer meets all.
Table ReadTable() {
    Table lists;
    // All bits set: a layer that the file does not list meets every other.
    lists.fill(~0u);
    std::optional<Path> file = folders.FindContent("layers.xml");
    if (!file) return lists;
    std::shared_ptr<const XmlNode> document = ReadXmlFile(*file);
    for (const XmlNode& layer : document->Root()->children) {
        const std::string* number = layer.Attribute("number");
        const std::string* meets = layer.Attribute("meets");
        if (!number || !meets) continue;
        std::optional<LayerMask> mask = Layers::Read(*meets);
        if (!mask) LogError("layer " + *number + " meets an unknown layer: " + *meets);
        // An unreadable list is logged and then counts as meeting all.
        lists[std::size_t(ParseInt(*number).value_or(0)) % 32] = mask.value_or(LayerMask::All()).bits;
    }
    Table table = {};
    for (int a = 0; a < 32; ++a) {
        // Keeps a bit only if both lists have it: when layer 1 lists 2 but 2 does not list 1, both
        // rows get 0 there.
        for (int b = 0; b < 32; ++b) table[a] |= (lists[a] >> b & lists[b] >> a & 1) << b;
    }
    return table;
}

Table& MetLayers() {
    static Table& table = *new Table(ReadTable());
    return table;
}

} // namespace

PhysicsSettings& physicsSettings = *new PhysicsSettings;

void PhysicsSettings::SetGravity(const Vector3& newGravity) {
    // The sum of squares is finite only if all three parts are, so one test covers them.
    if (!std::isfinite(newGravity.LengthSquared())) return LogWarning("gravity must be finite");
    if (gravity == newGravity) return;
    gravity = newGravity;
    // Sleeping bodies would otherwise stay where they are under the new gravity.
    PhysicsWorld::Get().WakeAll();
}

void PhysicsSettings::SetBounceThreshold(float metresPerSecond) {
    // Negative numbers are ignored, and so is NaN, since it fails the comparison.
    if (metresPerSecond >= 0) bounceThreshold = metresPerSecond;
}

void PhysicsSettings::SetSleepThreshold(float threshold) {
    if (threshold >= 0) sleepThreshold = threshold;
}

void PhysicsSettings::SetSolverIterations(int count) {
    if (count < 1) return LogWarning("without a solver iteration bodies sink through each other");
    solverIterations = count;
}

float PhysicsSettings::StepTime() const {
    return Clock::StepTime();
}

void PhysicsSettings::SetStepTime(float seconds) {
    Clock::SetStepTime(seconds);
}

std::int64_t PhysicsStep() {
    return PhysicsWorld::Get().StepNumber();
}

// Both layers must lie in 0 to 31, as neither the index nor the shift is checked.
bool LayersMeet(int a, int b) {
    return MetLayers()[a] >> b & 1;
}

LayerMask LayersMetBy(int layer) {
    return {MetLayers()[layer]};
}

void IgnoreLayers(int a, int b, bool ignored) {
    // Goes on only if the pair is not yet as wanted, so that flipping the bits below is the same
    // as setting them.
    if (LayersMeet(a, b) != ignored) return;
    MetLayers()[a] ^= 1u << b;
    // For a layer with itself both lines mean the same bit, and a second flip would undo the
    // first.
    if (a != b) MetLayers()[b] ^= 1u << a;
    PhysicsWorld::Get().LayersChanged();
}

} // namespace engine
