#pragma once

#include "framework/ui/effects/EffectorData.h"

#include <memory>

// The seven kinds of description. Reading a parameter that the lists are too short for throws.
namespace Nembrio::Effects::Internal {

// A copy of the description as the kind that it names; a plain one for an unknown name.
std::unique_ptr<EffectorData> MakeTyped(const EffectorData& description);

struct AlphaEffectorData final : EffectorData {
    const engine::Class& InstanceType() const override;

    float& StartAlpha() { return floatValues.at(0); }
    float& EndAlpha() { return floatValues.at(1); }
};

struct ScaleEffectorData final : EffectorData {
    const engine::Class& InstanceType() const override;

    int& UseUnifiedScale() { return intValues.at(0); } // 0 or 1
    int& UseRelativeScale();                           // may be left out: then 0
    float& UnifiedFrom() { return floatValues.at(0); }
    float& UnifiedTo() { return floatValues.at(1); }
    engine::Vector3& CustomFrom() { return vectorValues.at(0); }
    engine::Vector3& CustomTo() { return vectorValues.at(1); }

    engine::Vector3 ReflectedFrom();
    engine::Vector3 ReflectedTo();
};

struct RotateEffectorData final : EffectorData {
    const engine::Class& InstanceType() const override;

    engine::Vector3& StartRotation() { return vectorValues.at(0); } // degrees
    engine::Vector3& TargetRotation() { return vectorValues.at(1); }
};

struct ShakeEffectorData final : EffectorData {
    const engine::Class& InstanceType() const override;

    int& OctaveCount() { return intValues.at(0); } // how many jolts
    engine::Vector3& PositionAmplitude() { return vectorValues.at(0); }
    engine::Vector3& RotationAmplitude() { return vectorValues.at(1); } // degrees
};

enum class SlideDirection {
    Top = 0,
    TopRight = 1,
    Right = 2,
    BottomRight = 3,
    Bottom = 4,
    BottomLeft = 5,
    Left = 6,
    TopLeft = 7,
    Custom = 8
};

struct SlideEffectorData final : EffectorData {
    const engine::Class& InstanceType() const override;

    int& Direction() { return intValues.at(0); } // a SlideDirection, for slides off the screen
    int& OffScreen() { return intValues.at(1); } // 0 or 1
    engine::Vector3& Offset() { return vectorValues.at(0); }
    engine::Vector3& CustomDirectionVector() { return vectorValues.at(1); }

    engine::Vector3 ReflectedDirection();
};

struct PlayParticleEffectorData final : EffectorData {
    const engine::Class& InstanceType() const override;

    engine::Handle<engine::SceneObject>& ParticleSystemPivRel() { return objectValues.at(0); }
};

struct PlaySoundEffectorData final : EffectorData {
    const engine::Class& InstanceType() const override;

    std::string& SoundKey() { return stringValues.at(0); }
};

} // namespace Nembrio::Effects::Internal
