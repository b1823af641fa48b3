#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "game/controls/SteeringSetup.h"

#include <span>

namespace Steering {

// What a stick, slider or wheel that is turned so far asks of the car: little near the middle, so that there
// is something between straight on and a full bend.
float BendSteer(float way);
constexpr float steerBend = 1.8f; // its exponent

// The inputs of one kind of vehicle, each in the property that the player's setup binds to it.
class ISteeringInput {
public:
    template <class T>
    using Property = engine::Ref<Nembrio::SmartProperty<T>>;

    virtual ~ISteeringInput() = default;

    std::vector<InputBinding> Binding;

    virtual std::span<const std::string_view> InputNames() const = 0;
    void Initialize();                                            // only the first call counts
    std::string GetPropertyKey(std::string_view inputName) const; // empty without a binding
    // For an input without a binding each caller gets a property to itself, so the input stays neutral.
    template <class T>
    Property<T> PropertyOf(std::string_view inputName) const;

protected:
    virtual std::string_view TypeName() const = 0;
    virtual void BindInputs() = 0;

private:
    bool isInitialized = false;
};

// The seven inputs of a car.
class KordynSteeringInput final : public ISteeringInput {
public:
    static constexpr int Reverse = 0; // values of targetGear
    static constexpr int Forward = 1;

    Property<float> throttleInput;
    Property<float> brakeInput;
    Property<float> steerInput;
    Property<float> handbrakeInput;
    Property<float> clutchInput;
    Property<bool> startEngineInput;
    Property<int> targetGear;

    std::span<const std::string_view> InputNames() const override;

private:
    std::string_view TypeName() const override { return "Steering.KordynSteeringInput"; }
    void BindInputs() override;
};

// Two plain axes.
class DefaultSteeringInput final : public ISteeringInput {
public:
    Property<float> horizontal;
    Property<float> vertical;

    std::span<const std::string_view> InputNames() const override;

private:
    std::string_view TypeName() const override { return "Steering.DefaultSteeringInput"; }
    void BindInputs() override;
};

} // namespace Steering
