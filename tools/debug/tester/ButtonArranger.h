#pragma once

#include "engine/ui/Gui.h"

namespace PM::Testing {

// Places immediate buttons one after another in a grid across the screen, from a height downwards.
class ButtonArranger {
public:
    ButtonArranger(int buttonsInRow, float buttonHeightRatio, engine::GuiStyle buttonStyle,
                   float startHeightRatio);

    void SetParameters(int buttonsInRow, float buttonHeightRatio, engine::GuiStyle buttonStyle,
                       float startHeightRatio);
    void RecalculateGrid(int buttonsInRow);

    // True when it was pressed.
    bool FirstGUIButton(engine::Gui& gui, const std::string& caption);
    bool NextGUIButton(engine::Gui& gui, const std::string& caption);
    void SkipButton() { MoveOn(); }

    engine::Rect GetNextButtonRect(); // for another control in that place
    engine::Rect GetCurrentButtonRect() const;
    engine::Vector2 GetNextPosRatio() const; // shares of the screen; moves nowhere

private:
    void MoveOn();
    bool Draw(engine::Gui& gui, const std::string& caption) const;

    int buttonsInRow = 0;
    float buttonWidthRatio = 0;
    float buttonHeightRatio = 0;
    float startHeightRatio = 0;
    engine::GuiStyle buttonStyle;
    engine::Vector2 position; // of the current one, in shares of the screen
};

} // namespace PM::Testing
