#pragma once

#include "engine/scene/Component.h"
#include "engine/text/TextLayout.h"

namespace engine {

// A text on an object of the world, hidden by what stands in front of it.
class WorldText final : public Component {
    DESCRIBED(WorldText)

public:
    const std::string& Text() const { return text; }
    void SetText(std::string newText);
    Ref<engine::Font> Font() const { return font; }
    void SetFont(Ref<engine::Font> newFont);
    engine::Color Color() const { return color; }
    void SetColor(const engine::Color& newColor);
    float Height() const { return height; }
    void SetHeight(float metres); // of a line's letters
    TextAlignment Alignment() const { return alignment; }
    void SetAlignment(TextAlignment newAlignment); // around the object's position

    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    void Build();

    std::string text;
    Ref<engine::Font> font;
    engine::Color color = engine::Color::White();
    float height = 0.2f;
    TextAlignment alignment = TextAlignment::MiddleCentre;
    bool isMarked = true;
    std::shared_ptr<CanvasPicture> picture;
    TextLayout layout;
};

} // namespace engine
