#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace Lotmark::Garage {

class CraftingPartRarity;
class CraftingPartType;

// The picture of a part; a rare one glows, and a legendary one flashes too: "Garage/PartIcon".
class UIPartIcon final : public engine::Component {
    DESCRIBED(UIPartIcon)

public:
    engine::Handle<engine::Image> upgradeIcon, customizationIcon, craftIcon;
    engine::Handle<engine::Image> glow, flash1, flash2, flash3;

    void SetIcon(const engine::Ref<CraftingPartRarity>& rarity, const engine::Ref<CraftingPartType>& type,
                 std::string_view iconPath);
};

} // namespace Lotmark::Garage
