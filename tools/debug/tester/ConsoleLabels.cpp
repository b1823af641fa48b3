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

// What was logged shows as it stands: nobody sees this character, but no tag begins with it.
std::string AsWritten(std::string_view text) {
    return Replace(text, "<", "<\u2060");
}

std::string Highlighted(const std::string& text, std::string_view part) {
    std::size_t start = FindIgnoringCase(text, part);
    if (start == std::string::npos) return AsWritten(text); // it was found in the markup
    return AsWritten(text.substr(0, start)) + "<b><color=fuchsia>" +
           AsWritten(text.substr(start, part.size())) + "</color></b>" +
           AsWritten(text.substr(start + part.size()));
}

} // namespace

// A line's height is measured with a number of the usual length, so that it stays known when older lines
// leave and all numbers change.
float ConsoleLabels::Rebuild(const ConsoleStorage& storage, const GuiStyle& style, float width) {
    const std::deque<ConsoleMessage>& messages = storage.Messages();
    std::size_t shown = std::min(messages.size(), std::size_t(messagesToDisplay));
    std::size_t first = messages.size() - shown;
    auto isGone = [&](const Label& label) { return label.message < storage.Removed() + first; };
    auto kept = std::ranges::find_if_not(labels, isGone);
    float gone = kept == labels.end() ? height : kept->top;
    std::optional<std::size_t> found;
    if (lastFound >= 0) found = labels[std::size_t(lastFound)].message;
    labels.clear();
    height = 0;
    for (std::size_t i = first; i < messages.size(); ++i) {
        const auto& [message, stackTrace, type] = messages[i];
        if (collapse && i > first && message == messages[i - 1].message) continue;
        float ownHeight = Gui::TextHeight(Marked(AsWritten("[000] " + message), type), style, width);
        labels.push_back(
            {"[" + engine::ToText(int(i)) + "] " + message, storage.Removed() + i, type, height, ownHeight});
        height += ownHeight;
    }
    lastFound = found ? LastUpTo(*found) : -1;
    return gone;
}

void ConsoleLabels::Clear() {
    labels.clear();
    height = 0;
    lastFound = -1;
}

int ConsoleLabels::LastUpTo(std::size_t message) const {
    auto isUpTo = [=](const Label& label) { return label.message <= message; };
    return int(std::ranges::partition_point(labels, isUpTo) - labels.begin()) - 1;
}

void ConsoleLabels::Draw(Gui& gui, const GuiStyle& style, float width, float from, float to) const {
    auto isAbove = [&](const Label& label) { return label.top + label.height < from; };
    auto label = std::ranges::partition_point(labels, isAbove);
    for (; label != labels.end() && label->top < to; ++label) {
        Rect place = {0, label->top, width, label->height};
        if (label - labels.begin() != lastFound) {
            gui.Label(place, Marked(AsWritten(label->text), label->type), style);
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
