/*
 * Picks a random tip when the window is enabled and another whenever the change time has passed,
 * until the total time brings the warning and ends the rotation. The tips that fit the level are
 * kept in two lists, one for friends, and are sorted out again only when the level changes.
 * Conditions are checked at each draw instead, since they may change while the level stays.
 * OnFrame relies on OnEnabled having found a configuration before isRotating is set.
 */
#include "game/flow/levels/HintsLoader.h"

#include "engine/base/Random.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/localization/Label.h"
#include "game/common/catalogues/Catalogue.h"
#include "game/common/properties/SharedProperties.h"
#include "game/controls/SteeringModule.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/multiplayer/session/MultiplayerModule.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

DESCRIBE(HintsLoader) {
    c.Base<Component>().FIELD(label);
}

namespace {

bool IsMet(HintCondition condition) {
    // Without a steering module the player counts as having no gear stick, so just one of the two
    // gear stick conditions holds at a time.
    const Handle<Steering::SteeringModule> steering = Steering::SteeringModule::Instance();
    switch (condition) {
    case HintCondition::None: break;
    case HintCondition::RightHandTraffic: return !SharedProperties::InvertCamera()->Value();
    case HintCondition::GearStick: return steering && steering->WillHaveGearStick();
    case HintCondition::NoGearStick: return !steering || !steering->WillHaveGearStick();
    }
    return true;
}

} // namespace

void HintsLoader::OnEnabled() {
    if (!GameplaySettings::Current().LevelName) return; // the services don't run
    hintsConfig = ReadCatalogueNode<HintsConfigNode>();
    if (!hintsConfig) {
        Log::Warning("Hints config not found. Hints will be disabled");
        if (label) label->Object().SetActive(false);
        return;
    }
    currentTime = totalCurrentTime = 0;
    isRotating = hintsConfig->changeTimeInSeconds > 0;
    LoadHint();
}

void HintsLoader::OnFrame() {
    if (!isRotating) return;
    currentTime += FrameTime();
    if (currentTime <= float(hintsConfig->changeTimeInSeconds)) return;
    // The total grows only at a change, so the warning also comes only at one. With 12 and 120
    // seconds, each interval ends slightly past 12, and the tenth change brings the total over
    // 120.
    totalCurrentTime += std::exchange(currentTime, 0);
    if (totalCurrentTime <= float(hintsConfig->warningDisplayTime)) return LoadHint();
    isRotating = false;
    if (label) label->SetText(hintsConfig->warningKey);
}

void HintsLoader::LoadHint() {
    UpdateCurrentHints();
    if (label) label->SetText(GetRandomHintLocaleKey());
}

void HintsLoader::UpdateCurrentHints() {
    if (!hintsConfig || !GameplaySettings::Current().LevelName) return;
    HintCategory category{GameplaySettings::Current().LevelGroup->Value(),
                          GameplaySettings::Current().LevelName->Value()};
    // The new category is stored and compared with the old in one step; the first call finds none
    // stored and so fills the lists.
    if (std::exchange(currentHintsCategory, category) == category) return;
    currentHints.clear();
    friendsHints.clear();
    for (const Hint& hint : hintsConfig->hints) {
        if (hint.hintCategory.IsMatching(category))
            (hint.isForFriends ? friendsHints : currentHints).push_back(hint);
    }
    Log::Info("Refreshing category");
}

std::string HintsLoader::GetRandomHintLocaleKey() const {
    Random& chance = Random::Shared();
    // The upper bound is exclusive, so in a room with tips for friends one draw in two comes from
    // them.
    const bool isForFriends =
        Multiplayer::MultiplayerModule::HasAddress() && !friendsHints.empty() && chance.Range(0, 2) == 0;
    // A copy, because the tips left out now may be right at the next draw.
    std::vector<Hint> hints = isForFriends ? friendsHints : currentHints;
    std::erase_if(hints, [](const Hint& hint) { return !IsMet(hint.condition); });
    return hints.empty() ? "" : hints[chance.Range(0, int(hints.size()))].hintLocaleKey;
}

} // namespace Lotmark
