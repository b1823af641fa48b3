#pragma once

#include "engine/ui/Gui.h"

namespace PM::Testing {

// A long text with its source, to be read, copied, or opened in an editor on the web.
class TextDisplayGUI : public engine::Component, public engine::GuiHook {
    DESCRIBED(TextDisplayGUI)

public:
    void Show(const std::string& title, const std::string& url, const std::string& text);
    void Hide() { showsGui = false; }

    void OnCreated() override;
    void OnGui(engine::Gui& gui) override;

private:
    void DrawButtons(engine::Gui& gui);

    std::string headerValue;
    std::string sourceUrl;
    std::string fullText;
    std::vector<std::string> textToDisplay; // in pieces
    engine::Vector2 scrollPosition;
};

} // namespace PM::Testing
