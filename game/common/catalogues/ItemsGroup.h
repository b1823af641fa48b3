#pragma once

#include "game/common/catalogues/ItemsConfigNode.h"

namespace Lotmark {

// The one catalogue of a kind of item, for the whole game. A service derives from it and loads it at the
// start: UIThemesInfo::GetItem("Night").
template <std::derived_from<Item> T>
class ItemsGroup {
public:
    // Adds to what is there. Of items with one id the last one stays.
    static void LoadItems(const engine::Ref<ItemsConfigNode<T>>& itemsConfig) {
        if (!itemsConfig) return;
        bool isFirst = true;
        for (const engine::Ref<T>& item : itemsConfig->items) {
            if (!item) continue;
            if (std::exchange(isFirst, false)) DefaultID = item->ID();
            items.Set(item->ID(), item);
        }
    }

    inline static std::string DefaultID; // of the first configured item
    static engine::Ref<T> Default() { return DefaultID.empty() ? nullptr : GetItem(DefaultID); }

    // None for an unknown id.
    static engine::Ref<T> GetItem(std::string_view id) {
        const engine::Ref<T>* found = items.Find(id);
        return found ? *found : nullptr;
    }
    static bool TryGetItem(std::string_view id, engine::Ref<T>& item) { return bool(item = GetItem(id)); }
    static bool ContainsItem(std::string_view id) { return items.Contains(id); }

    // In the order of the configuration.
    static std::vector<std::string> GetAllIDs() {
        std::vector<std::string> ids;
        for (const auto& [id, item] : items) ids.push_back(id);
        return ids;
    }
    static std::vector<engine::Ref<T>> GetAllItems() {
        std::vector<engine::Ref<T>> all;
        for (const auto& [id, item] : items) all.push_back(item);
        return all;
    }

protected:
    inline static engine::OrderedMap<std::string, engine::Ref<T>> items;
};

} // namespace Lotmark
