#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

// The strip with the player's picture and the milestone that he has reached. Either may be left out.
class PlayerProfileTopPanel final : public engine::Component {
    DESCRIBED(PlayerProfileTopPanel)

public:
    engine::Handle<Nembrio::UI::Label> milestonesLevelLabel;
    engine::Handle<engine::Image> playerAvatar;

    void RefreshMilestonesAmount();

    void OnCreated() override;
    void OnEnabled() override;
};

} // namespace Lotmark
