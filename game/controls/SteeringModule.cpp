/*
 * Loads the steering configuration, binds the player's choices to saved properties and reacts to
 * the game's events. Initialize runs in a fixed order: properties first, then repair of stored
 * choices, then PlayerInput, then the event handlers, each step using what the earlier ones made.
 * From then on the events decide when the screen controls and the HUD appear. Which layout is
 * shown depends on the device, on whether the player has chosen a type, and on the setup.
 */
#include "game/controls/SteeringModule.h"

#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/BinarySerializer.h"
#include "framework/core/services/IUIService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/controls/hud/SirenButton.h"
#include "game/flow/states/GameplayState.h"
#include "game/vehicles/cameras/CameraFreeMove.h"

namespace Steering {

using namespace engine;
using Lotmark::GameplayEvents;
using Lotmark::GameplayState;
using Lotmark::Moment;
using Nembrio::Log;
using Nembrio::Serialization::BinarySerializer;

DESCRIBE(SteeringModule) {
    c.Base<Nembrio::CoreService, Kordyn::ISteeringSettings>();
}

void SteeringModule::Initialize() {
    config = Core::Config()->GetDeserializedPropertyTree<SteeringConfigNode>(SteeringConfigNode::configKey);
    if (!config) return Log::Warning("Deserialization error");
    SteeringModuleDefaults::Config = config;
    // A default group supplies the bounds, 0.35 and 1.25, that hold until a layout sets its own.
    const SteeringTypeGroup plain;
    minSteerSensitivity = plain.minSensitivity;
    maxSteerSensitivity = plain.maxSensitivity;

    BindProperties();
    // Done before FollowGameplay subscribes, so that replacing a stale steering type does not
    // count as a change by the player and turn the screen controls on.
    ReplaceUnknownChoices();
    GetInputBinding(Setup->Value());
    playerInput = std::make_unique<PlayerInput>(this);
    FollowGameplay();
}

void SteeringModule::Deinitialize() {
    // The handlers capture this module, so they must not outlive its service.
    subscriptions.clear();
    SteeringModuleDefaults::Config = nullptr;
}

void SteeringModule::BindProperties() {
    Nembrio::Data::IDataService& data = *Core::Data();
    auto saved = [&]<class T>(const std::string& key, const T& first) {
        // A setting without a key still gets a working property, but one that is not stored in the
        // data service.
        if (key.empty()) return Make<Nembrio::SmartProperty<T>>(first);
        return data.GetProperty<T>(key, first, data.DefaultLocalContainerKey());
    };
    Setup = saved(config->setupKey, config->defaultSetup);
    SteeringType = saved(config->steeringTypeKey, config->defaultSteeringType);
    // The second argument is only the first value, for a save that lacks this flag. A stored type
    // other than the default then counts as a choice: "Tilt" against the default "Buttons" gives
    // true. SteeringType must therefore be bound before this line.
    HasChosenSteering = saved("hasChosenSteering", SteeringType->Value() != config->defaultSteeringType);
    SteeringSensitivity = saved("carSensitivitySteering", 0.8f);
    SteeringHand = saved(config->steeringHandKey, false);
    ScreenInverted = Lotmark::SharedProperties::InvertCamera();
    UsePersonalSetup = config->usePersolanSetup;
    // The configuration holds its setups by reference. The copy keeps the player's edits from
    // changing the layouts that everyone else reads from config.
    PersonalSetup =
        saved("personalSetupProperty", BinarySerializer::Copy(Make<SteeringSetups>(config->setup)));

    // These two are found by key, so other code that asks for the same key shares them. The four
    // flags below belong to this module and start as false.
    InputEnabled = data.GetTemporaryProperty<bool>("resetInputProperty");
    DraggableUI = data.GetTemporaryProperty<bool>("draggableFlag");
    for (Property<bool>* flag : {&UsesScreenControls, &IsMouseAlone, &ShowsGearStick, &IsSirenOn})
        *flag = Make<Nembrio::SmartProperty<bool>>(false);
}

// A save may name what the configuration no longer has.
void SteeringModule::ReplaceUnknownChoices() {
    auto keepKnown = [](const Property<std::string>& choice, const auto& known, const std::string& fallback) {
        // A value stays if it is known, and also if the fallback is unknown too, since replacing
        // it would then gain nothing.
        if (WithId(known, choice->Value()) || !WithId(known, fallback)) return;
        Log::WarningFormat("[Steering] The stored choice '{0}' is not configured. Using '{1}'.",
                           choice->Value(), fallback);
        choice->SetValue(fallback);
    };
    keepKnown(Setup, config->setup, config->defaultSetup);
    // Steering types belong to a setup, so they are checked only after the setup itself has been
    // put right.
    if (Ref<SteeringSetup> chosen = WithId(config->setup, Setup->Value()))
        keepKnown(SteeringType, chosen->steeringTypes, config->defaultSteeringType);
}

void SteeringModule::FollowGameplay() {
    // Wraps an action without parameters for an event with any parameters, and keeps the
    // subscription until Deinitialize.
    auto on = [this](auto& event, auto act) {
        subscriptions.push_back(event.Add({this, [act](const auto&...) { act(); }}));
    };
    on(GameplayState::Entered, [this] { ShowControlsToPointer(); });
    on(GameplayState::Entered, [this] {
        if (!config->hudWindowKey.empty()) ShowHud();
    });
    on(GameplayEvents::LevelLoaded, [this] { ShowControlsToPointer(); });
    on(OrbitingFollowCamera::CameraFreeMove::Clicked, [this] { ShowControlsToPointer(); });
    for (auto* absence : {&Moment::isCarPaused.Changed, &Moment::isRewinding.Changed}) {
        on(*absence, [this] {
            // Both must be over. If a pause ends during a rewind, nothing happens until the rewind
            // ends as well.
            if (!Moment::isCarPaused && !Moment::isRewinding) ShowControlsToPointer();
        });
    }
    on(GameplayEvents::LevelLoaded, &UI::SirenButton::Silence);
    on(GameplayEvents::VehicleLoaded, &UI::SirenButton::Silence);
    on(GameplayEvents::VehicleDestroyed, [this] { IsSirenOn->SetValue(false); });
    // Touching one of these three settings brings up the screen controls whatever device was used
    // last, unlike ShowControlsToPointer.
    on(SteeringType->ValueChanged, [this] { UsesScreenControls->SetValue(true); });
    on(HasChosenSteering->ValueChanged, [this] { UsesScreenControls->SetValue(true); });
    on(DraggableUI->ValueChanged, [this] { UsesScreenControls->SetValue(true); });
    on(GameplayEvents::Left, [this] {
        if (Handle<Nembrio::UI::IWindow> hud = Core::UI()->GetWindow(config->hudWindowKey)) hud->Drop();
    });
}

// A key that was pressed last changes nothing: who confirms a window with it may drive by mouse all the same.
void SteeringModule::ShowControlsToPointer() {
    const InputDevice device = input.LastDevice();
    if (device != InputDevice::Mouse && device != InputDevice::Finger) return;
    // Set before UsesScreenControls, so that whoever reacts to that flag already finds the right
    // answer in ShownSteeringType.
    IsMouseAlone->SetValue(device == InputDevice::Mouse);
    UsesScreenControls->SetValue(true);
}

const SteeringSetups& SteeringModule::GetSetup() const {
    // Static, because the caller gets a reference that has to stay valid after the return.
    static const SteeringSetups none;
    return config ? config->setup : none;
}

std::vector<Ref<SteeringTypeGroup>> SteeringModule::OfferedSteeringTypes() const {
    Ref<SteeringSetup> chosen = config ? WithId(config->setup, Setup->Value()) : nullptr;
    if (!chosen) return {};
    // A copy of the list, so that removing the tilt type below leaves the configuration whole.
    std::vector<Ref<SteeringTypeGroup>> offered = chosen->steeringTypes;
    bool hasSensor = input.Acceleration() != Vector3(); // one always feels gravity
    if (!hasSensor) std::erase(offered, WithId(offered, config->tiltSteeringType));
    return offered;
}

const std::string& SteeringModule::ShownSteeringType() const {
    return SteeringTypeFor(IsMouseAlone->Value());
}

const std::string& SteeringModule::SteeringTypeFor(bool mouseAlone) const {
    // With the default names, a mouse user who never chose gets "Joystick". After
    // ChooseSteeringType, or with a finger, it is the stored type.
    return mouseAlone && !HasChosenSteering->Value() ? config->mouseSteeringType : SteeringType->Value();
}

bool SteeringModule::WillHaveGearStick() const {
    const InputDevice device = input.LastDevice();
    Ref<SteeringSetup> chosen = WithId(GetSetup(), Setup->Value());
    if (!chosen || (device != InputDevice::Mouse && device != InputDevice::Finger)) return false;
    // Asks by the device in use now and not by IsMouseAlone, which is updated only when
    // ShowControlsToPointer runs.
    Ref<SteeringTypeGroup> layout =
        WithId(chosen->steeringTypes, SteeringTypeFor(device == InputDevice::Mouse));
    return layout && std::ranges::any_of(layout->controlls, [](const SteeringControl& control) {
               return control.data.name == "GearStick";
           });
}

void SteeringModule::ChooseSteeringType(const std::string& id) {
    // Set apart from the type, because choosing the type that is already stored leaves
    // SteeringType as it was. This flag is what then makes SteeringTypeFor stop preferring the
    // mouse layout.
    HasChosenSteering->SetValue(true);
    SteeringType->SetValue(id);
}

// The returned reference is to CurrentInputBindings itself, so the next call replaces what an
// earlier caller still holds. An unknown setup empties the list, and lookups by part then find no
// key.
const std::vector<InputBinding>& SteeringModule::GetInputBinding(std::string_view setup) {
    Ref<SteeringSetup> found = WithId(GetSetup(), setup);
    CurrentInputBindings = found ? found->inputs.bindings : std::vector<InputBinding>();
    return CurrentInputBindings;
}

std::string SteeringModule::KeyOfInputWith(std::string_view part) const {
    for (const InputBinding& binding : CurrentInputBindings) {
        // Part of the name is enough: "throttle" finds "throttleInput". If several inputs contain
        // it, their order in the configuration decides.
        if (FindIgnoringCase(binding.input, part) != std::string_view::npos) return binding.key;
    }
    return "";
}

void SteeringModule::ShowHud() {
    if (!Current().config) return Log::Warning("[Steering] Config is missing!");
    Handle<Nembrio::UI::IWindow> hud = Core::UI()->GetWindow(Current().config->hudWindowKey);
    // Loaded from the template only when no window is registered under the key; otherwise the
    // existing one is shown again.
    if (!hud)
        hud = Core::UI()->LoadAndRegisterWindow(Current().config->hudWindowTemplate,
                                                Current().config->hudWindowKey);
    if (!hud) return Log::Warning("[Steering] Couldn't show hud window! Check config.");
    hud->Show();
}

} // namespace Steering
