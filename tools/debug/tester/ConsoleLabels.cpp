#include "tools/debug/tester/ConsoleLabels.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace PM::Testing {

using namespace engine;

namespace {

struct Markup {
    const char* before = "";
    const char* after = "";
};

Markup MarkupOf(LogKind type) {
    if (type == LogKind::Error || type == LogKind::Exception) return {"<color=red><b>", "</b></color>"};
    if (type == LogKind::Warning) return {"<color=yellow>", "</color>"};
    return {};
}

std::string Marked(const std::string& text, LogKind type) {
    Markup markup = MarkupOf(type);
    return markup.before + text + markup.after;
}

std::string Highlighted(const std::string& text, std::string_view part) {
    std::size_t start = FindIgnoringCase(text, part);
    if (start == std::string::npos) return text; // it was found in the markup
    return text.substr(0, start) + "<b><color=fuchsia>" + text.substr(start, part.size()) + "</color></b>" +
           text.substr(start + part.size());
}

} // namespace

// A line's height is measured with a number of the usual length, so that it stays known when older lines
// leave and all numbers change.
void ConsoleLabels::Rebuild(const std::deque<ConsoleMessage>& messages, const GuiStyle& style, float width) {
    labels.clear();
    height = 0;
    std::size_t shown = std::min(messages.size(), std::size_t(messagesToDisplay));
    std::size_t first = messages.size() - shown;
    for (std::size_t i = first; i < messages.size(); ++i) {
        const auto& [message, stackTrace, type] = messages[i];
        if (collapse && i > first && message == messages[i - 1].message) continue;
        float ownHeight = Gui::TextHeight(Marked("[000] " + message, type), style, width);
        labels.push_back({"[" + engine::ToText(int(i)) + "] " + message, type, height, ownHeight});
        height += ownHeight;
    }
    lastFound = std::min(lastFound, int(labels.size()) - 1);
}

void ConsoleLabels::Draw(Gui& gui, const GuiStyle& style, float width, float from, float to) const {
    auto isAbove = [&](const Label& label) { return label.top + label.height < from; };
    auto label = std::ranges::partition_point(labels, isAbove);
    for (; label != labels.end() && label->top < to; ++label) {
        Rect place = {0, label->top, width, label->height};
        if (label - labels.begin() != lastFound) {
            gui.Label(place, Marked(label->text, label->type), style);
            continue;
        }
        gui.SetContentColor({0, 1, 1});
        gui.TextField(place, Marked(Highlighted(label->text, foundText), label->type), style);
        gui.SetContentColor(Color::White());
    }
}

std::optional<float> ConsoleLabels::FindNext(const std::string& text) {
    std::optional<float> found = Find(text, lastFound + 1, 1);
    return found ? found : Find(text, 0, 1);
}

std::optional<float> ConsoleLabels::FindPrevious(const std::string& text) {
    std::optional<float> found = Find(text, lastFound - 1, -1);
    return found ? found : Find(text, int(labels.size()) - 1, -1);
}

std::optional<float> ConsoleLabels::Find(const std::string& text, int start, int step) {
    for (int i = start; !text.empty() && i >= 0 && i < int(labels.size()); i += step) {
        const Label& label = labels[std::size_t(i)];
        if (FindIgnoringCase(Marked(label.text, label.type), text) == std::string::npos) continue;
        lastFound = i;
        foundText = text;
        return label.top;
    }
    lastFound = -1;
    return {};
}

} // namespace PM::Testing
