#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// While its page of settings is open, what the player chooses there is on the disk a second later.
class SettingsSaver final : public engine::Component {
    DESCRIBED(SettingsSaver)

public:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Routine SaveEachSecond();
};

} // namespace Lotmark
