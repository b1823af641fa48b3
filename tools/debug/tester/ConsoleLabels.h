#pragma once

#include "engine/ui/Gui.h"
#include "tools/debug/tester/ConsoleMessage.h"

namespace PM::Testing {

// The lines that the console shows, one below the other, and the search in them.
class ConsoleLabels {
public:
    int messagesToDisplay = 200;
    bool collapse = false; // equal ones that follow one another show once

    // Takes the newest messages, for a list of this width. Answers how far up the others have moved, because
    // older ones left.
    float Rebuild(const ConsoleStorage& storage, const engine::GuiStyle& style, float width);
    void Clear();

    // Those between these heights of the list. What was found last stands out.
    void Draw(engine::Gui& gui, const engine::GuiStyle& style, float width, float from, float to) const;
    float Height() const { return height; }
    float LastTop() const { return labels.empty() ? 0 : labels.back().top; }

    // The top of the next or previous line with this text, in any letter case; none when there is none. The
    // search goes on at the other end.
    std::optional<float> FindNext(const std::string& text);
    std::optional<float> FindPrevious(const std::string& text);

private:
    struct Label {
        std::string text;    // with its place
        std::size_t message; // counted since the start, so it stays the same
        engine::LogKind type;
        float top;
        float height;
    };
    int LastUpTo(std::size_t message) const; // -1 for none
    std::optional<float> Find(const std::string& text, int start, int step);

    std::vector<Label> labels;
    float height = 0; // of all
    int lastFound = -1;
    std::string foundText;
};

} // namespace PM::Testing
