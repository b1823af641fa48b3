/*
 * Keeps a list of entries and an index by class in step. Add and Remove change both, while Update
 * touches only the entries, as a new key or scene leaves the class as it was.
 */
#include "framework/ui/windows/WindowTable.h"

namespace Nembrio::UI {

using namespace engine;

void WindowTable::Add(Window& window) {
    entries.push_back({&window, window.Key(), window.SourceScene()});
    byClass[&ClassOf<IWindow>()].push_back(&window);
    // Filed under its ancestors too, so asking for a base class also finds windows of derived
    // ones.
    for (const Class* type : window.GetClass().Ancestors()) byClass[type].push_back(&window);
}

void WindowTable::Remove(const Handle<Window>& window) {
    std::erase_if(entries, [&](const Entry& entry) { return entry.window == window; });
    for (auto& [type, windows] : byClass) std::erase(windows, window);
}

void WindowTable::Update(Window& window) {
    for (Entry& entry : entries) {
        if (entry.window.Get() == &window) entry = {&window, window.Key(), window.SourceScene()};
    }
}

// The pointer leads into the vector, so it holds only until the next Add or Remove.
const WindowTable::Entry* WindowTable::Find(std::string_view key) const {
    auto found = std::ranges::find(entries, key, &Entry::key);
    return found == entries.end() ? nullptr : &*found;
}

std::span<const Handle<IWindow>> WindowTable::OfClass(const Class& type) const {
    auto found = byClass.find(&type);
    if (found == byClass.end()) return {};
    return found->second;
}

} // namespace Nembrio::UI
