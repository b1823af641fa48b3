/*
 * Holds a title and a description that can be attached to several kinds of mission parts, since
 * one class implements all five presentation interfaces. The texts that are shown come from the
 * localized objects, not from the locale keys.
 */
#pragma once

#include "framework/missions/Presentations.h"
#include "framework/ui/localization/LocalizedText.h"

namespace Nembrio::Missions::Presets {

// A title and a description in the player's language.
class DescriptivePresentation : public engine::Described,
                                public IRequirementPresentation,
                                public IObjectivePresentation,
                                public IRewardPresentation,
                                public IChallengePresentation,
                                public IAchievementTierPresentation {
    DESCRIBED(DescriptivePresentation)

public:
    std::string titleLocaleKey; // these two are only carried along
    std::string descriptionLocaleKey;
    // Both texts start as new objects, and the getters below use them without a check, so neither
    // may be set to null.
    engine::Ref<Localization::LocalizedText> localizedTitle = engine::Make<Localization::LocalizedText>();
    engine::Ref<Localization::LocalizedText> localizedDescription =
        engine::Make<Localization::LocalizedText>();

    const std::string& TranslatedTitle() const { return localizedTitle->Value(); }
    const std::string& TranslatedDescription() const { return localizedDescription->Value(); }
};

} // namespace Nembrio::Missions::Presets
