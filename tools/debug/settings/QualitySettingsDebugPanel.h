#pragma once

#include "tools/debug/window/DebugPanel.h"

namespace Lotmark::Performance {

// Chooses the level of quality, and shows what it stands for.
class QualitySettingsDebugPanel final : public DebugPanel {
    DESCRIBED(QualitySettingsDebugPanel)

private:
    void Build(const Form& form) override;
    void AddParams(const Form& form, const std::string& heading, std::initializer_list<const char*> keys);
    void RefreshUI();

    engine::Handle<KeyValueLabel> qualityLevelName;
    std::vector<engine::Handle<KeyValueLabel>> params;
};

} // namespace Lotmark::Performance
