#pragma once

#include "game/world/triggers/TriggerObject.h"

namespace Lotmark {

// Which of the rules that a place may change are scored.
struct ScoredRules {
    bool crashes = false;
    bool speedLimit = false;
    bool blinkers = false;
    bool stopSigns = false;
    bool doubleLines = false;
    bool noEntrySigns = false;
    bool crossings = false;

    static ScoredRules OfLevel();
    void ApplyToLevel() const; // nothing without LevelSettings
};

// A zone with rules of its own. The level's come back when the player has left the last such zone.
//
//     <ComfortPointsTrigger playerTag="Player"><rules crashes="true"
//     speedLimit="true"/></ComfortPointsTrigger>
class ComfortPointsTrigger final : public TriggerObject {
    DESCRIBED(ComfortPointsTrigger)

public:
    ScoredRules rules;

    static bool IsInsideAnyTrigger();

    void OnCreated() override;
    void OnDestroyed() override { std::erase(activeTriggers, engine::Handle<ComfortPointsTrigger>(this)); }

private:
    void CallTriggerEnter(engine::Handle<engine::Collider>) override;
    void CallTriggerExit(engine::Handle<engine::Collider>) override { VisitDropped(); }
    void CallTriggerStay(engine::Handle<engine::Collider>) override {}
    void VisitDropped() override;
    void RememberLevelRules();

    inline static std::vector<engine::Handle<ComfortPointsTrigger>> activeTriggers;

    ScoredRules levelRules;
    engine::Handle<engine::Component> level; // the settings that these were read from
    engine::Subscription waitingForLevel;
    bool isInside = false;
};

} // namespace Lotmark
