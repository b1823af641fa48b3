#pragma once

#include "engine/render/Material.h"
#include "tools/debug/window/DebugPanel.h"

namespace Lotmark::Performance {

// Edits the town's material. The camera and lighting panels on its object add their rows below.
class RenderingDebugPanel final : public DebugPanel {
    DESCRIBED(RenderingDebugPanel)

public:
    engine::Ref<engine::Material> atlas;
    std::vector<std::string> properties; // floats of it

    // For the keywords that name the property: "_Snow" turns SNOW_OFF to SNOW_ON and back.
    void ChangeShaderKeyword(std::string_view property, bool on);
    bool IsShaderKeywordOn(std::string_view property) const;
    void ToggleSnow();

private:
    void Build(const Form& form) override;
    void SpawnShaderKeywords();

    engine::Handle<UI::Label> shaderKeywordsLabel;
};

// Edits a float of the material, and keeps its keyword on while the value counts.
class MaterialPropertySlider final : public PropertySlider {
    DESCRIBED(MaterialPropertySlider)

public:
    engine::Handle<RenderingDebugPanel> renderingDebugPanel;

    void Init() override;
    void OnValueChanged(float value);

private:
    bool isKeywordOn = false;
};

} // namespace Lotmark::Performance
