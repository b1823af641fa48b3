/*
 * Builds sliders for float properties of one material and keeps its shader keywords in step with
 * them. A slider reads and writes atlas through the panel; when its value crosses a threshold it
 * calls ChangeShaderKeyword, which rewrites the keyword list and the label that shows it. The
 * camera and lightning panels come from the same object and get the same form after the material's
 * rows.
 */
#include "tools/debug/settings/RenderingDebugPanel.h"

#include "engine/base/Text.h"
#include "tools/debug/settings/CameraDebugPanel.h"
#include "tools/debug/settings/LightningDebugPanel.h"

namespace Lotmark::Performance {

using namespace engine;

namespace {

// Drops leading underscores before a search that ignores case: "_Snow" becomes "Snow" and is found
// in "SNOW_OFF". The min keeps the cut within the name when it is empty or has nothing but
// underscores.
bool NamesProperty(std::string_view keyword, std::string_view property) {
    property.remove_prefix(std::min(property.find_first_not_of('_'), property.size()));
    return FindIgnoringCase(keyword, property) != std::string_view::npos;
}

} // namespace

DESCRIBE(RenderingDebugPanel) {
    c.Base<DebugPanel>().FIELD(atlas).FIELD(properties);
}

DESCRIBE(MaterialPropertySlider) {
    c.Base<PropertySlider>();
}

void RenderingDebugPanel::Build(const Form& form) {
    form.Heading("Material");
    for (const std::string& property : properties) {
        if (!atlas->Has(PropertyId::Of(property))) continue;
        auto slider = form.Slider<MaterialPropertySlider>(property, {0, 1});
        // Init reads through renderingDebugPanel, so that has to be set first.
        slider->renderingDebugPanel = this;
        slider->Init();
    }
    shaderKeywordsLabel = form.Label("");
    SpawnShaderKeywords();
    Form buttons = form.Row();
    buttons.Button("Toggle snow", [this] { ToggleSnow(); });
    buttons.Button("Toggle shader", [this] { Get<CameraDebugPanel>()->ToggleShader(*atlas); });
    Get<CameraDebugPanel>()->Init(form);
    Get<LightningDebugPanel>()->Init(form);
}

void RenderingDebugPanel::SpawnShaderKeywords() {
    std::string text;
    for (const std::string& keyword : atlas->Keywords()) text += keyword + ";";
    shaderKeywordsLabel->SetTextDirectly(text);
}

void RenderingDebugPanel::ChangeShaderKeyword(std::string_view property, bool on) {
    std::vector<std::string> keywords(atlas->Keywords().begin(), atlas->Keywords().end());
    for (std::string& keyword : keywords) {
        if (NamesProperty(keyword, property))
            keyword = on ? Replace(keyword, "OFF", "ON") : Replace(keyword, "ON", "OFF");
    }
    atlas->SetKeywords(std::move(keywords));
    SpawnShaderKeywords();
}

bool RenderingDebugPanel::IsShaderKeywordOn(std::string_view property) const {
    // A property that no keyword names counts as on, since it takes a matching keyword with "OFF"
    // to make this false.
    return std::ranges::none_of(atlas->Keywords(), [&](const std::string& keyword) {
        return NamesProperty(keyword, property) && Contains(keyword, "OFF");
    });
}

void RenderingDebugPanel::ToggleSnow() {
    atlas->SetKeyword("SNOW_FEATURE", !atlas->HasKeyword("SNOW_FEATURE"));
}

void MaterialPropertySlider::Init() {
    isKeywordOn = renderingDebugPanel->IsShaderKeywordOn(property);
    read = [this] { return renderingDebugPanel->atlas->GetFloat(PropertyId::Of(property)); };
    write = [this](float value) { OnValueChanged(value); };
    PropertySlider::Init();
}

void MaterialPropertySlider::OnValueChanged(float value) {
    constexpr float smallestThatCounts = 0.01f;
    bool counts = std::abs(value) >= smallestThatCounts;
    // The keywords are rewritten just when this state changes: going from 0.3 to 0.005 turns them
    // off, and moving on to 0.002 leaves them alone. The value itself is written either way.
    if (std::exchange(isKeywordOn, counts) != counts)
        renderingDebugPanel->ChangeShaderKeyword(property, counts);
    renderingDebugPanel->atlas->Set(PropertyId::Of(property), value);
}

} // namespace Lotmark::Performance
