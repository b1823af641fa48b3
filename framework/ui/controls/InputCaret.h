#pragma once

#include "engine/ui/TextElement.h"

namespace Nembrio::UI {

// The caret or the selection of a text field, drawn behind its label. Positions count in the label's text.
class InputCaret final : public engine::Graphic {
    DESCRIBED(InputCaret)

public:
    static engine::Handle<InputCaret> CreateBehind(const engine::TextElement& label, std::string name);

    void AlignWith(const engine::TextElement& label);
    void ShowCaret(const engine::TextElement& label, int position);
    void ShowSelection(const engine::TextElement& label, int first, int end, const engine::Color& fill);
    void ShowNothing();

    std::span<const engine::Rect> Areas() const { return areas; } // what it draws, in the label's units

protected:
    void FillMesh(engine::UiMesh& mesh) override;

private:
    std::vector<engine::Rect> areas;
};

} // namespace Nembrio::UI
