#pragma once

#include "framework/core/services/CoreService.h"
#include "game/common/catalogues/ItemsGroup.h"
#include "game/ui/themes/UIThemeConfigNode.h"

namespace Lotmark::Themes {

// The catalogue of themes.
class UIThemesInfo : public Nembrio::CoreService, public ItemsGroup<UIThemeInfo> {
    DESCRIBED(UIThemesInfo)

public:
    inline static engine::Ref<UIThemeConfigNode> config; // none when no themes are configured

protected:
    void Initialize() override;
    void Deinitialize() override { config = nullptr; }
};

} // namespace Lotmark::Themes
