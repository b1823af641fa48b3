/*
 * Walks a current position, in shares of the screen, through a grid from left to right and row by
 * row. FirstGUIButton puts it at the start and has to open each pass. The other drawing calls step
 * on before they use it, so the order of calls is the order on the screen.
 */
#include "tools/debug/tester/ButtonArranger.h"

#include "pluginmanager/common/PMUtils.h"

namespace PM::Testing {

using namespace engine;

ButtonArranger::ButtonArranger(int count, float height, GuiStyle style, float start) {
    SetParameters(count, height, std::move(style), start);
}

void ButtonArranger::SetParameters(int count, float height, GuiStyle style, float start) {
    buttonHeightRatio = height;
    startHeightRatio = start;
    buttonStyle = std::move(style);
    RecalculateGrid(count);
}

void ButtonArranger::RecalculateGrid(int count) {
    buttonsInRow = count;
    buttonWidthRatio = 1 / float(count);
}

Vector2 ButtonArranger::GetNextPosRatio() const {
    Vector2 next = {position.x + buttonWidthRatio, position.y};
    // With four in a row, x goes 0, 0.25, 0.5, 0.75, and the next sum of 1 starts a new row.
    return next.x >= 1 ? Vector2(0, position.y + buttonHeightRatio) : next;
}

// Below the screen it goes on at the top, with one more in a row.
void ButtonArranger::MoveOn() {
    position = GetNextPosRatio();
    if (position.y < 1) return;
    position.y = 0;
    // The narrower grid stays until RecalculateGrid or SetParameters is called; FirstGUIButton
    // resets only the position.
    RecalculateGrid(buttonsInRow + 1);
}

bool ButtonArranger::FirstGUIButton(Gui& gui, const std::string& caption) {
    position = {0, startHeightRatio};
    return Draw(gui, caption);
}

bool ButtonArranger::NextGUIButton(Gui& gui, const std::string& caption) {
    MoveOn();
    return Draw(gui, caption);
}

Rect ButtonArranger::GetNextButtonRect() {
    MoveOn();
    return GetCurrentButtonRect();
}

Rect ButtonArranger::GetCurrentButtonRect() const {
    return PMUtils::MakeRect(position.x, position.y, buttonWidthRatio, buttonHeightRatio);
}

bool ButtonArranger::Draw(Gui& gui, const std::string& caption) const {
    constexpr float edge = 2; // pixels that keep neighbours apart
    Rect place = GetCurrentButtonRect();
    // Only the drawn button shrinks; the step to the next place stays the same.
    place.width -= edge;
    place.height -= edge;
    return gui.Button(place, caption, PMUtils::Fitted(buttonStyle, caption, place.Size()));
}

} // namespace PM::Testing
