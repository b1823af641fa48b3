/*
 * Turns a stored, plain description into the kind that its class name asks for, and ties each kind
 * to the effector class that carries it out. The kinds also work out values that depend on more
 * than one parameter. A new kind needs a line in MakeKind as well as its own InstanceType.
 */
#include "framework/ui/effects/EffectorKinds.h"

#include "framework/ui/effects/AlphaEffector.h"
#include "framework/ui/effects/PlayParticleEffector.h"
#include "framework/ui/effects/PlaySoundEffector.h"
#include "framework/ui/effects/RotateEffector.h"
#include "framework/ui/effects/ScaleEffector.h"
#include "framework/ui/effects/ShakeEffector.h"
#include "framework/ui/effects/SlideEffector.h"

namespace Nembrio::Effects::Internal {

using namespace engine;

namespace {

std::unique_ptr<EffectorData> MakeKind(std::string_view name) {
    constexpr std::string_view prefix = "Nembrio.Effects.Internal.";
    // A name without the prefix, such as the default "EffectorData", matches no kind and ends at
    // the plain description.
    name = name.starts_with(prefix) ? name.substr(prefix.size()) : "";
    if (name == "AlphaEffectorData") return std::make_unique<AlphaEffectorData>();
    if (name == "ScaleEffectorData") return std::make_unique<ScaleEffectorData>();
    if (name == "RotateEffectorData") return std::make_unique<RotateEffectorData>();
    if (name == "ShakeEffectorData") return std::make_unique<ShakeEffectorData>();
    if (name == "SlideEffectorData") return std::make_unique<SlideEffectorData>();
    if (name == "PlayParticleEffectorData") return std::make_unique<PlayParticleEffectorData>();
    if (name == "PlaySoundEffectorData") return std::make_unique<PlaySoundEffectorData>();
    return std::make_unique<EffectorData>();
}

} // namespace

std::unique_ptr<EffectorData> MakeTyped(const EffectorData& description) {
    std::unique_ptr<EffectorData> typed = MakeKind(description.instanceTypeClass);
    // Assigns only the base part, which is complete because the kinds hold no data of their own.
    // The object keeps its kind.
    typed->InitializeWithData(description);
    return typed;
}

// Effector::AssignData compares this with the effector's own class, so a kind must name exactly
// the class that is to receive it.
const Class& EffectorData::InstanceType() const {
    return ClassOf<Effector>();
}
const Class& AlphaEffectorData::InstanceType() const {
    return ClassOf<AlphaEffector>();
}
const Class& ScaleEffectorData::InstanceType() const {
    return ClassOf<ScaleEffector>();
}
const Class& RotateEffectorData::InstanceType() const {
    return ClassOf<RotateEffector>();
}
const Class& ShakeEffectorData::InstanceType() const {
    return ClassOf<ShakeEffector>();
}
const Class& SlideEffectorData::InstanceType() const {
    return ClassOf<SlideEffector>();
}
const Class& PlayParticleEffectorData::InstanceType() const {
    return ClassOf<PlayParticleEffector>();
}
const Class& PlaySoundEffectorData::InstanceType() const {
    return ClassOf<PlaySoundEffector>();
}

int& ScaleEffectorData::UseRelativeScale() {
    // A list of {1} becomes {1, 0}. An empty list also gets just one entry, so the read below
    // still throws. Growing the list may invalidate a reference taken from UseUnifiedScale.
    if (intValues.size() < 2) intValues.push_back(0);
    return intValues.at(1);
}

// A unified 0.5 becomes (0.5, 0.5, 0.5). Only the list in use is read, so the other may be empty.
Vector3 ScaleEffectorData::ReflectedFrom() {
    return UseUnifiedScale() ? Vector3::One() * UnifiedFrom() : CustomFrom();
}

Vector3 ScaleEffectorData::ReflectedTo() {
    return UseUnifiedScale() ? Vector3::One() * UnifiedTo() : CustomTo();
}

Vector3 SlideEffectorData::ReflectedDirection() {
    // Stands in the order of SlideDirection, which serves as the index: Right is 2 and gives (1,
    // 0, 0). The diagonals are not of unit length, unlike a custom direction. A number outside the
    // enum makes the lookup throw.
    static constexpr std::array<Vector3, 8> clockwiseFromTop = {
        {{0, 1, 0}, {1, 1, 0}, {1, 0, 0}, {1, -1, 0}, {0, -1, 0}, {-1, -1, 0}, {-1, 0, 0}, {-1, 1, 0}}};
    if (SlideDirection(Direction()) == SlideDirection::Custom) return CustomDirectionVector().Normalized();
    return clockwiseFromTop.at(std::size_t(Direction()));
}

} // namespace Nembrio::Effects::Internal
