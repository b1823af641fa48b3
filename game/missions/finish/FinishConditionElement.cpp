/*
 * Follows the player through a trigger and reports him to the controller of its condition. At the
 * start the configuration tells, by class name, which controller the element belongs to and which
 * subconditions are added to its object. From then on collidersInside holds the player's colliders
 * within the trigger: the first one in leads to the enter handler, the last one out to the exit
 * handler, and while they stay the controller is asked once per step.
 */
#include "game/missions/finish/FinishConditionElement.h"

#include "engine/base/Clock.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/SphereCollider.h"
#include "engine/reflect/Registry.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"
#include "game/common/GameplayEvents.h"
#include "game/missions/finish/ConditionController.h"
#include "game/missions/finish/GameFinishMonitorConfig.h"
#include "game/missions/finish/SubconditionController.h"
#include "game/world/map/NavigationPoint.h"

#include <algorithm>

namespace GameFinishMonitor {

using namespace engine;
using Lotmark::SubconditionController;
using Nembrio::Log;

DESCRIBE(FinishConditionElement) {
    c.Base<Component>();
}

namespace {

// Elements of one kind share a controller: the first in the scenes that is of the class or derives
// from it. If there is none, a new object named after the class is made in home. A name that is
// unknown or no controller gives none.
Handle<ConditionController> FindOrMakeController(const std::string& className, Scene& home) {
    const Class* type = Registry::Find(className);
    if (!type || !type->DerivesFrom<ConditionController>()) return nullptr;
    Handle<ConditionController> found;
    scenes.ForEach<ConditionController>([&](ConditionController& each) {
        if (!found && each.GetClass().DerivesFrom(*type)) found = &each;
    });
    return found ? found : As<ConditionController>(home.Create(className)->Add(*type));
}

} // namespace

void FinishConditionElement::OnCreated() {
    config = Config::GameFinishMonitorConfig::Current();
    playerLayer = Layers::Find(config->playerLayer);
    ElementTrigger();
    Lotmark::GameplayEvents::VehicleDestroyed.Add(this, &FinishConditionElement::ForgetPlayer);
}

void FinishConditionElement::OnStarted() {
    RegisterController();
}

void FinishConditionElement::OnDestroyed() {
    if (controller) controller->Object().Destroy();
}

void FinishConditionElement::RegisterController() {
    // The name is that of the object's actual class, so a derived element needs a group of its
    // own.
    auto group = std::ranges::find(config->groups, GetClass().Name(), &Config::ConditionGroup::element);
    bool hasGroup = group != config->groups.end();
    if (hasGroup && !controller) controller = FindOrMakeController(group->controller, Scene());
    if (!hasGroup || !controller) {
        controller = nullptr;
        return Log::Error("[FinishConditionElement] Invalid condition group. Try rebuilding config");
    }
    controller->RegisterElement(this);
    ControllerRegistered.Raise(controller);
    RegisterSubconditions(group->subconditions);
}

void FinishConditionElement::RegisterSubconditions(const std::vector<Config::Subcondition>& wanted) {
    for (const Config::Subcondition& each : wanted) {
        const Class* type = Registry::Find(each.controller);
        if (type && type->DerivesFrom<SubconditionController>())
            subconditions.push_back(As<SubconditionController>(Object().Add(*type)));
        else
            Log::ErrorFormat("[FinishConditionElement] {0} is no subcondition", each.controller);
    }
}

// With three subconditions of which the second fails, the first is told that it is met, the second
// that it failed, and the third isn't asked. An empty list is met.
bool FinishConditionElement::AreSubconditionsMet() {
    for (const Handle<SubconditionController>& subcondition : subconditions) {
        if (!subcondition->IsConditionMet()) {
            subcondition->HandleConditionFailed();
            return false;
        }
        subcondition->HandleConditionMet();
    }
    return true;
}

void FinishConditionElement::SetNavigationState(std::string_view name) {
    if (navigationState == name) return;
    // Kept before the point is looked for, so a missing one is logged once per change of state and
    // not at each call.
    navigationState = name;
    Handle<Lotmark::NavigationPoint> point = Get<Lotmark::NavigationPoint>();
    if (!point) return Log::Error("Counld not find NavigationPoint on: " + Object().Name());
    point->ShowState(name);
}

// The trigger

const Handle<Collider>& FinishConditionElement::ElementTrigger() {
    if (!trigger) AssignTrigger(Get<BoxCollider>());
    if (!trigger) AssignTrigger(Get<SphereCollider>());
    return trigger;
}

void FinishConditionElement::AssignTrigger(Handle<Collider> collider) {
    trigger = collider;
    if (trigger) trigger->SetTrigger(true);
}

// The physics tells no exit for a trigger that is switched off.
void FinishConditionElement::SetTriggerEnabled(bool enabled) {
    if (ElementTrigger()) trigger->SetEnabled(enabled);
    if (!enabled) ForgetPlayer();
}

void FinishConditionElement::ForgetPlayer() {
    if (collidersInside.empty()) return;
    // Emptied before the handler, so that a call to ForgetPlayer from there ends at once.
    collidersInside.clear();
    HandleTriggerExit();
}

bool FinishConditionElement::CheckIfPlayer(const Collider& collider) {
    return collider.Object().Layer() == playerLayer;
}

void FinishConditionElement::OnTriggerEnter(Handle<Collider> other) {
    if (!CheckIfPlayer(*other)) return;
    // The newcomer is taken out first, so it can't be listed twice, and those gone or switched off
    // don't count. If a body and then a wheel come in, the size goes 1, 2 and the handler is
    // called for the body alone.
    std::erase_if(collidersInside,
                  [&](const auto& each) { return each == other || !each || !each->IsActive(); });
    collidersInside.push_back(other);
    if (collidersInside.size() == 1) HandleTriggerEnter(*other);
}

void FinishConditionElement::OnTriggerStay(Handle<Collider> other) {
    if (other->Object().Layer() != playerLayer) return;
    if (std::ranges::count(collidersInside, other) == 0) return OnTriggerEnter(other); // it came too early
    // Two colliders of a car both report in one step. At time 4.02 the first finds 4.00 in
    // lastStep and counts, the second finds 4.02 and doesn't.
    bool isFirstOfStep = std::exchange(lastStep, GameTime()) != GameTime();
    if (isFirstOfStep && controller) controller->NextProgressStep(*this);
}

void FinishConditionElement::OnTriggerExit(Handle<Collider> other) {
    // Colliders that aren't the player's or were forgotten end here, so the exit isn't told twice.
    if (std::erase(collidersInside, other) == 0) return;
    std::erase_if(collidersInside, [](const auto& each) { return !each || !each->IsActive(); });
    if (collidersInside.empty()) HandleTriggerExit();
}

} // namespace GameFinishMonitor
