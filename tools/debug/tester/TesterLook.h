#pragma once

#include "engine/ui/Gui.h"

namespace PM::Testing {

// What the testers' screens have in common.
class TesterLook {
public:
    static constexpr float stripHeightRatio = 0.15f; // of the screen's height; the other screens begin below

    static constexpr float gap = 4; // pixels between controls

    static engine::GuiStyle Background();
    static engine::GuiStyle Text(); // white, in the middle of its line
    static engine::GuiStyle Button();

    // While it lives, scroll bars are wide enough for a finger.
    class WideScrollbars {
    public:
        explicit WideScrollbars(float widthRatio); // of the screen's width
        ~WideScrollbars();
        WideScrollbars(const WideScrollbars&) = delete;
        WideScrollbars& operator=(const WideScrollbars&) = delete;

    private:
        float usualWidth;
    };
};

// Where the text's first so many letters end, in bytes.
std::size_t EndOfLetters(std::string_view text, std::size_t count);

} // namespace PM::Testing
