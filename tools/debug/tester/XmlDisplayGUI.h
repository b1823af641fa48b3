/*
 * Declares the table view that keeps its own copy of the values between Show and the frames that
 * draw it.
 */
#pragma once

#include "engine/ui/Gui.h"
#include "pluginmanager/common/Types.h"

#include <map>

namespace PM::Testing {

// A table of keys and their values, 100 of them at a time.
class XmlDisplayGUI : public engine::Component, public engine::GuiHook {
    DESCRIBED(XmlDisplayGUI)

public:
    void Show(const TextMap& dictionary, const std::string& headerKey = "KEY",
              const std::string& headerValue = "VALUE");
    void Hide() { showsGui = false; }

    void OnCreated() override;
    void OnGui(engine::Gui& gui) override;

private:
    void DrawHeader(engine::Gui& gui, float height);
    void DrawRows(engine::Gui& gui, float height) const;

    // Replaced as a whole by each Show.
    std::map<std::string, std::string> values;
    std::string headerKey;
    std::string headerValue;
    // Index of the page's first entry, a multiple of 100.
    std::size_t firstRow = 0;
    engine::Vector2 scrollPosition;
};

} // namespace PM::Testing
