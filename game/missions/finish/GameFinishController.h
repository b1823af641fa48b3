#pragma once

#include "engine/base/Event.h"
#include "engine/base/OnlyOne.h"
#include "engine/scene/Component.h"
#include "game/common/GameplayEvents.h"

namespace GameFinishMonitor {

class ConditionController;
class FinishConditionElement;

// Leads a level through its conditions in stages: only the controllers of the highest priority that is left
// make progress. It lives in the level's scene and goes with it.
class GameFinishController : public engine::Component, public engine::OnlyOne<GameFinishController> {
    DESCRIBED(GameFinishController)

public:
    using Controller = engine::Handle<ConditionController>;

    // The last stage is over. The mission's own end is GameplayEvents::GameFinished.
    inline static engine::Event<> GameFinished;

    // The one there is, or else a new one in this scene. None when the one there is has another class.
    template <class C>
    static engine::Handle<C> Init(engine::Scene& home) {
        return engine::As<C>(Init(engine::ClassOf<C>(), home));
    }

    engine::Handle<FinishConditionElement> NextElement() const; // where to head; none after the last stage
    int CurrentPriority() const;                                // -1 after the last stage
    bool CanEndGame() const;

    void RegisterControllers(); // all of the loaded scenes; the first stage starts
    bool IsRegistered(const Controller& controller) const;
    // Starts no stage, but one that came after it is put off.
    bool TryRegisterController(const Controller& controller);
    bool UnRegisterController(const Controller& controller); // only the last of the list may leave

    // Whether it is this one's turn. Those that should have come first hear that they were missed.
    bool ComparePriority(const ConditionController& controller);

private:
    static engine::Handle<GameFinishController> Init(const engine::Class& type, engine::Scene& home);
    void Sort();
    void HandleConditionInit();

    std::vector<Controller> controllers; // the highest priority last
};

} // namespace GameFinishMonitor
