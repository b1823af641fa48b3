/*
 * Spawns the controls that the setup lists for the shown steering type, places them, and saves the
 * places the player has dragged them to. RebuildUI does the first two: it drops controls that the
 * new group lacks, keeps the shared ones, and has LayOut place them all from the configuration or
 * the personal layout. When DraggableUI turns false, the places are read from the screen into the
 * personal setup. The usedControls list links both ways, and visibility is decided apart from them
 * in ShowControlsInUse.
 */
#include "game/controls/hud/SteeringHud.h"

#include "engine/base/Text.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Template.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/BinarySerializer.h"
#include "game/controls/SteeringModule.h"
#include "game/controls/hud/DraggableElement.h"
#include "game/controls/hud/GearStick.h"
#include "game/vehicles/cameras/EndGameAnimation.h"

namespace Steering::UI {

using namespace engine;
using Nembrio::Log;
using Nembrio::Serialization::BinarySerializer;

namespace {

// Layouts are placed and stored for the usual hand. While this lives, the controls are not mirrored.
class Unmirrored {
public:
    Unmirrored() { hand->SetValue(false); }
    ~Unmirrored() { hand->SetValue(wasMirrored); }

private:
    // Must be declared before wasMirrored, which is initialised from it. Both are set before the
    // constructor's body changes the hand, so the former value is kept for the destructor.
    Ref<Nembrio::SmartProperty<bool>> hand = SteeringModule::Instance()->SteeringHand;
    bool wasMirrored = hand->Value();
};

Handle<SceneObject> ChildOfControl(SceneObject& control, const std::string& name) {
    // The control itself may be meant, so its own name is tried before the objects below it.
    Handle<SceneObject> child = control.Name() == name ? &control : control.FindBelow(name);
    if (!child) Log::InfoFormat("[Steering] Control '{0}' don't have child '{1}'.", control.Name(), name);
    return child;
}

// Saves also hold the layouts that he never touched, as they were when the save began. Only what was read
// from the screen has a local position.
bool WasArranged(const SteeringTypeGroup& layout) {
    return std::ranges::any_of(layout.controlls, [](const SteeringControl& control) {
        return control.data.localPosition != Vector3();
    });
}

// Gives null when personal setups are off, none is stored, the setup or type is not among them, or
// nothing in the layout was arranged. The configured places then apply.
Ref<SteeringTypeGroup> PersonalLayout(const SteeringModule& module) {
    const Ref<SteeringSetups>& all = module.PersonalSetup->Value();
    Ref<SteeringSetup> setup = module.UsePersonalSetup && all ? WithId(*all, module.Setup->Value()) : nullptr;
    Ref<SteeringTypeGroup> layout =
        setup ? WithId(setup->steeringTypes, module.ShownSteeringType()) : nullptr;
    return layout && WasArranged(*layout) ? layout : nullptr;
}

// Picks the personal entry with the same path, or else the configured one. One unusable rectangle
// among the entry or its children rejects it as a whole, so places from the two sources are not
// mixed within a control. An older version is only logged: a personal layout of version 1 still
// wins over a configured version 2.
const SteeringControl& PlacementOf(const SteeringControl& control, const SteeringTypeGroup& group,
                                   const SteeringTypeGroup* personal) {
    if (!personal) return control;
    auto own = std::ranges::find(personal->controlls, control.path, &SteeringControl::path);
    if (own == personal->controlls.end()) return control;
    if (!own->data.IsUsable() || !std::ranges::all_of(own->childs, &RectTransformData::IsUsable))
        return control;
    if (personal->version < group.version) {
        Log::InfoFormat("[Steering] SteeringTypeGroup '{2}' override setup v{0} with personal setup v{1}",
                        group.version, personal->version, group.id);
    }
    return *own;
}

// The deduced pointer is const for a const group and writable for a personal one, so one function
// serves both reading and saving. It is null if the name is not there.
template <class Group>
auto* ControlNamed(Group& group, const std::string& name) {
    auto found =
        std::ranges::find(group.controlls, name, [](const SteeringControl& one) { return one.data.name; });
    return found == group.controlls.end() ? nullptr : &*found;
}

} // namespace

DESCRIBE(SteeringHud) {
    c.Base<Nembrio::UI::HudWindow>().FIELD(controls);
}

void SteeringHud::Initialize() {
    HudWindow::Initialize();
    Handle<SteeringModule> module = SteeringModule::Instance();
    if (!module) return;
    // Fetched before the subscriptions below and before RebuildUI, which both use it.
    isEndAnimationPlaying = Core::Data()->GetTemporaryProperty<bool>(
        OrbitingFollowCamera::EndGameAnimation::IsPlayingPropertyKey);
    module->DraggableUI->ValueChanged.Add(this, &SteeringHud::OnStartDraggableUI);
    // These can call for other controls and so rebuild. UsesScreenControls and the end animation
    // only show or hide what is there.
    for (const auto& choice : {module->Setup, module->SteeringType})
        choice->ValueChanged.Add(this, [this](const std::string&) { RebuildUI(); });
    for (const auto& flag : {module->IsMouseAlone, module->HasChosenSteering})
        flag->ValueChanged.Add(this, [this](const bool&) { RebuildUI(); });
    for (const auto& flag : {module->UsesScreenControls, isEndAnimationPlaying})
        flag->ValueChanged.Add(this, [this](const bool&) { ShowControlsInUse(); });
    RebuildUI();
}

void SteeringHud::OnWillShow() {
    HudWindow::OnWillShow();
    isUp = true;
    ShowControlsInUse();
}

void SteeringHud::OnHidden() {
    HudWindow::OnHidden();
    isUp = false;
    ShowControlsInUse();
}

// What was pushed in from the edge of a smaller screen gets its place back.
void SteeringHud::OnRectSizeChanged() {
    // Not while the player drags: a rebuild would write the stored places over those he has not
    // saved yet.
    if (IsInitialized() && SteeringModule::Instance() && !SteeringModule::Instance()->DraggableUI->Value())
        RebuildUI();
}

void SteeringHud::ShowControlsInUse() {
    Handle<SteeringModule> module = SteeringModule::Instance();
    if (!module) return;
    // All three must hold: the window is up, the screen controls are in use and no end animation
    // plays.
    bool areShown = isUp && module->UsesScreenControls->Value() && !isEndAnimationPlaying->Value();
    controls->Object().SetActive(areShown);
    // A gear stick that was spawned but is hidden with the rest counts as not shown.
    module->ShowsGearStick->SetValue(areShown && ControlExists<GearStick>());
}

// Expects a steering module; Initialize and OnRectSizeChanged check for one before they call. If
// the setup or group is not configured, it logs that and returns before touching the present
// controls.
void SteeringHud::RebuildUI() {
    const SteeringModule& module = *SteeringModule::Instance();
    const std::string& setupId = module.Setup->Value();
    const std::string& type = module.ShownSteeringType();
    Ref<SteeringSetup> setup = WithId(module.GetSetup(), setupId);
    if (!setup) return Log::ErrorFormat("[Steering] Setup '{0}' not found in config!", setupId);
    Ref<SteeringTypeGroup> group = WithId(setup->steeringTypes, type);
    if (!group)
        return Log::ErrorFormat("[Steering] Group '{0}' in setup '{1}' not found in config!", type, setupId);

    SteeringModule::Current().minSteerSensitivity = group->minSensitivity;
    SteeringModule::Current().maxSteerSensitivity = group->maxSensitivity;
    // With A and B in use and a group of B and C, A is destroyed, B stays and C is left for LayOut
    // to spawn. Entries whose object is already gone are dropped, so that Spawn does not find them
    // and hand back an empty handle.
    std::erase_if(usedControls, [&](const Used& used) {
        if (!used.object) return true;
        if (std::ranges::count(group->controlls, used.path, &SteeringControl::path) > 0) return false;
        used.object->SetActive(false); // it leaves its neutral value before the new ones write
        used.object->Destroy();
        return true;
    });
    LayOut(*group);
    ShowControlsInUse();
}

void SteeringHud::LayOut(const SteeringTypeGroup& group) {
    // Lives to the end of the function, so every place is written before the former hand returns.
    Unmirrored unmirrored;
    Ref<SteeringTypeGroup> personal = PersonalLayout(*SteeringModule::Instance());
    for (const SteeringControl& control : group.controlls) {
        // Kept controls come back from here too and are placed anew like fresh ones.
        Handle<SceneObject> instance = Spawn(control.path, control.data.name);
        if (!instance) {
            Log::WarningFormat("Control '{0}' at path '{1}' not exists! Check config!", control.data.name,
                               control.path);
            continue;
        }
        const SteeringControl& placement = PlacementOf(control, group, personal.Get());
        WriteToRectTransform(*instance, placement.data);
        for (const RectTransformData& data : placement.childs) {
            if (Handle<SceneObject> child = ChildOfControl(*instance, data.name))
                WriteToRectTransform(*child, data);
        }
        // Has to follow the writes above, which would undo its shift.
        if (Handle<RectTransform> rect = instance->Get<RectTransform>()) KeepInside(*rect, *controls);
    }
}

// The path identifies a control: a second request for it returns the same object instead of
// another copy. Null means that no template could be loaded.
Handle<SceneObject> SteeringHud::Spawn(const std::string& path, const std::string& name) {
    auto used = std::ranges::find(usedControls, path, &Used::path);
    if (used != usedControls.end()) return used->object;
    Ref<Template> designed = resources.Load<Template>(path);
    if (!designed) return nullptr;
    Handle<SceneObject> instance = designed->Create(&controls->Object());
    instance->SetName(name);
    instance->SetLayer(Object().Layer(), true);
    usedControls.push_back({path, instance});
    return instance;
}

void SteeringHud::OnStartDraggableUI(const bool& started) {
    Handle<SteeringModule> module = SteeringModule::Instance();
    // Saving happens only at the end of dragging, when the places are final.
    if (started || !module) return;
    const std::string& setupId = module->Setup->Value();
    const std::string& type = module->ShownSteeringType();
    Ref<SteeringSetup> configuredSetup = WithId(module->GetSetup(), setupId);
    Ref<SteeringTypeGroup> configured =
        configuredSetup ? WithId(configuredSetup->steeringTypes, type) : nullptr;

    // Only another list counts as a change that is to be saved.
    const Ref<SteeringSetups>& stored = module->PersonalSetup->Value();
    Ref<SteeringSetups> all = stored ? Make<SteeringSetups>(*stored) : Make<SteeringSetups>();
    Ref<SteeringSetup> setup = WithId(*all, setupId);
    // A setup that is only configured can still be copied below; one found in neither list leaves
    // nothing to save into.
    if (!setup && !configuredSetup)
        return Log::WarningFormat("PersonalSetup don't have setup '{0}'.", setupId);
    if (!setup) {
        Log::WarningFormat("PersonalSetup don't have setup '{0}'. Merge with config.", setupId);
        // A copy, because ReadLayoutInto writes into it and the configuration must keep its own
        // places.
        setup = all->emplace_back(BinarySerializer::Copy(configuredSetup));
    }
    Ref<SteeringTypeGroup> personal = WithId(setup->steeringTypes, type);
    if (!personal && configured)
        personal = setup->steeringTypes.emplace_back(BinarySerializer::Copy(configured));
    if (personal) ReadLayoutInto(*personal, configured.Get());
    module->PersonalSetup->SetValue(all);
}

// Finds entries by object name, unlike Spawn, which goes by path. This works because LayOut gives
// each object the name from its data.
void SteeringHud::ReadLayoutInto(SteeringTypeGroup& personal, const SteeringTypeGroup* configured) const {
    Unmirrored unmirrored;
    for (const auto& [path, instance] : usedControls) {
        if (!instance) continue;
        const std::string& name = instance->Name();
        SteeringControl* control = ControlNamed(personal, name);
        // A control that the personal layout lacks starts as a copy of the configured entry, which
        // brings its path and its list of children. The pointer is looked up anew for each
        // control, as adding an entry can move the others.
        if (!control && configured && ControlNamed(*configured, name))
            control = &personal.controlls.emplace_back(*ControlNamed(*configured, name));
        if (!control) {
            Log::WarningFormat("[Steering] Couldn't find SteeringControl of name '{0}' and path '{1}'", name,
                               path);
            continue;
        }
        // An object without a RectTransform keeps the data stored before.
        control->data = ReadFromRectTransform(*instance).value_or(control->data);
        for (RectTransformData& data : control->childs) {
            if (Handle<SceneObject> child = ChildOfControl(*instance, data.name))
                data = ReadFromRectTransform(*child).value_or(data);
        }
    }
}

bool SteeringHud::ControlExists(std::string_view partOfName) const {
    return std::ranges::any_of(usedControls, [&](const Used& used) {
        return used.object && Contains(used.object->Name(), partOfName);
    });
}

void SteeringHud::WriteToRectTransform(SceneObject& object, const RectTransformData& data) {
    auto* rect = As<RectTransform>(&object.Transform());
    // Without a RectTransform nothing is changed, not even the name.
    if (!rect) return;
    object.SetName(data.name);
    rect->SetLocalPosition(data.localPosition);
    rect->SetLocalScale(data.localScale);
    rect->SetAnchoredPosition(data.anchoredPosition);
    rect->SetAnchors(data.anchorMin, data.anchorMax);
    rect->SetSizeDelta(data.sizeDelta);
    rect->SetPivot(data.pivot);
}

std::optional<RectTransformData> SteeringHud::ReadFromRectTransform(const SceneObject& object) {
    const auto* rect = As<RectTransform>(&object.Transform());
    if (!rect) return std::nullopt;
    RectTransformData data;
    data.SetDataFromTransform(*rect);
    return data;
}

} // namespace Steering::UI
