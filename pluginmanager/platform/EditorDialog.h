#pragma once

#include "engine/ui/Gui.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// The parts of a dialog that designers see, in immediate controls. Each place is a share of the screen.
class EditorDialog {
public:
    static void Box(engine::Gui& gui, float top, float height, const std::string& title,
                    const std::string& message);
    // The number of the one that was pressed. Who accepts presses the first.
    static std::optional<std::size_t> Buttons(engine::Gui& gui, const Texts& captions);
    // By Return and Escape, or a gamepad's buttons.
    static bool IsAccepted(engine::Gui& gui);
    static bool IsCancelled(engine::Gui& gui);
    static engine::Rect Column(std::size_t number, std::size_t count); // of a row in the middle
};

} // namespace PM
