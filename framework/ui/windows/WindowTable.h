#pragma once

#include "framework/ui/windows/Window.h"

#include <unordered_map>

namespace Nembrio::UI {

// The registered windows by key and by class, in the order of their registration.
class WindowTable {
public:
    // What must be known of a window even after its object is gone.
    struct Entry {
        engine::Handle<Window> window;
        std::string key;
        std::string sourceScene;
    };

    void Add(Window& window);
    void Remove(const engine::Handle<Window>& window);
    void Update(Window& window); // takes its key and source scene anew

    const std::vector<Entry>& Entries() const { return entries; }
    const Entry* Find(std::string_view key) const;
    std::span<const engine::Handle<IWindow>> OfClass(const engine::Class& type) const;

private:
    std::vector<Entry> entries;
    std::unordered_map<const engine::Class*, std::vector<engine::Handle<IWindow>>> byClass;
};

} // namespace Nembrio::UI
