#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Lotmark {
class SubconditionController;
}

namespace GameFinishMonitor {

class ConditionController;
namespace Config {
class GameFinishMonitorConfig;
struct Subcondition;
} // namespace Config

// A volume that the player must reach, on an object with a box or a sphere collider. Its exact class needs a
// group in "gameFinishMonitor", which names its controller and its subconditions.
class FinishConditionElement : public engine::Component {
    DESCRIBED(FinishConditionElement)

public:
    engine::Event<engine::Handle<ConditionController>> ControllerRegistered;

    const engine::Handle<ConditionController>& Controller() const { return controller; }
    void SetController(engine::Handle<ConditionController> own) { controller = own; } // before it starts

    virtual void Init() = 0; // its controller has taken it

    bool IsInsideTrigger() const { return !collidersInside.empty(); }
    const engine::Handle<engine::Collider>& ElementTrigger(); // may be none
    void AssignTrigger(engine::Handle<engine::Collider> collider);
    bool AreSubconditionsMet();

    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerStay(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

protected:
    virtual bool CheckIfPlayer(const engine::Collider& collider);
    virtual void HandleTriggerEnter(engine::Collider& collider) = 0; // the first of the player's colliders
    virtual void HandleTriggerExit() = 0; // the last has left, or the trigger or the car has gone
    virtual void RegisterSubconditions(const std::vector<Config::Subcondition>& wanted);

    void SetTriggerEnabled(bool enabled);
    void SetNavigationState(std::string_view name); // of its NavigationPoint, in every view

    int playerLayer = -1;

private:
    void RegisterController();
    void ForgetPlayer();

    engine::Ref<Config::GameFinishMonitorConfig> config;
    engine::Handle<ConditionController> controller;
    engine::Handle<engine::Collider> trigger;
    std::vector<engine::Handle<Lotmark::SubconditionController>> subconditions;
    std::vector<engine::Handle<engine::Collider>> collidersInside; // the player's
    double lastStep = -1;                                          // game time
    std::string navigationState;
};

} // namespace GameFinishMonitor
