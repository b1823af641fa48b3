#include "game/ui/themes/UIThemesInfo.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"

namespace Lotmark::Themes {

DESCRIBE(UIThemesInfo) {
    c.Base<Nembrio::CoreService>();
}

void UIThemesInfo::Initialize() {
    if (!Core::Config()->ContainsPropertyTreeKey(UIThemeConfigNode::configKey))
        return Nembrio::Log::Info("Deserialization error");
    config = Core::Config()->GetDeserializedPropertyTree<UIThemeConfigNode>(UIThemeConfigNode::configKey);
    LoadItems(config);
}

} // namespace Lotmark::Themes
