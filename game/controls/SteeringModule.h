#pragma once

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/RunningService.h"
#include "game/controls/PlayerInput.h"
#include "game/controls/SteeringConfigNode.h"
#include "game/vehicles/physics/controllers/ISteeringSettings.h"

namespace Steering {

// Keeps how the player wants to steer, and which temporary property carries which input of his car.
class SteeringModule : public Nembrio::RunningService<SteeringModule>, public Kordyn::ISteeringSettings {
    DESCRIBED(SteeringModule)

public:
    template <class T>
    using Property = engine::Ref<Nembrio::SmartProperty<T>>;

    engine::Ref<SteeringConfigNode> config;

    // Bounds of the tilt sensitivity, as the steering type that was laid out last has them.
    float minSteerSensitivity = 0.35f;
    float maxSteerSensitivity = 1.25f;

    // Saved.
    Property<std::string> Setup;
    Property<std::string> SteeringType; // until he has chosen, see ShownSteeringType
    Property<bool> HasChosenSteering;
    Property<float> SteeringSensitivity; // of the tilt
    Property<bool> SteeringHand;         // the controls are mirrored for the other hand
    Property<bool> ScreenInverted;
    Property<engine::Ref<SteeringSetups>> PersonalSetup; // his own layouts, never mirrored
    bool UsePersonalSetup = false;

    // Not saved.
    Property<bool> InputEnabled;       // true means LOCKED: no input reaches the car
    Property<bool> DraggableUI;        // he is moving the controls about
    Property<bool> UsesScreenControls; // they write the inputs; otherwise keys and gamepad do
    Property<bool> IsMouseAlone;       // he uses it, and no finger
    Property<bool> ShowsGearStick;     // it chooses the direction; otherwise the brake reverses
    Property<bool> IsSirenOn;
    std::vector<InputBinding> CurrentInputBindings;

    const SteeringSetups& GetSetup() const;
    std::vector<engine::Ref<SteeringTypeGroup>> OfferedSteeringTypes() const; // of his setup, on this machine
    // One that suits the mouse, for whom it came with and chose none.
    const std::string& ShownSteeringType() const;
    void ChooseSteeringType(const std::string& id);
    bool WillHaveGearStick() const; // once he drives, if he goes on with the device that he uses now
    // None for an unknown setup. They become the current ones.
    const std::vector<InputBinding>& GetInputBinding(std::string_view setup);

    // By a part of the input's name, such as "throttle"; the first current binding that has it counts.
    template <class T>
    Property<T> GetInputValueProperty(std::string_view part) const {
        std::string key = KeyOfInputWith(part);
        return key.empty() ? nullptr : Core::Data()->GetTemporaryProperty<T>(key);
    }
    template <class T>
    T GetInputValue(std::string_view part) const {
        Property<T> property = GetInputValueProperty<T>(part);
        return property ? property->Value() : T{};
    }
    template <class T>
    void SetInputValue(std::string_view part, T value) {
        if (Property<T> property = GetInputValueProperty<T>(part)) property->SetValue(value);
    }

    static void ShowHud();

    Property<bool> ReverseSteering() const override { return ScreenInverted; }

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    friend class PlayerInput;

    void BindProperties();
    void ReplaceUnknownChoices();
    void FollowGameplay();
    void ShowControlsToPointer(); // if he pressed it last
    const std::string& SteeringTypeFor(bool mouseAlone) const;
    std::string KeyOfInputWith(std::string_view part) const;

    std::unique_ptr<PlayerInput> playerInput;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Steering
