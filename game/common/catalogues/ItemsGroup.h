#pragma once

#include "game/common/catalogues/ItemsConfigNode.h"

namespace Lotmark {

// The one catalogue of a kind of item, for the whole game. A Catalogue loads it at the start:
// UIThemesInfo::GetItem("Night").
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
        return FindIDs([](const T&) { return true; });
    }
    static std::vector<engine::Ref<T>> GetAllItems() {
        std::vector<engine::Ref<T>> all;
        for (const auto& [id, item] : items) all.push_back(item);
        return all;
    }
    static std::vector<std::string> FindIDs(const std::predicate<const T&> auto& fits) {
        std::vector<std::string> ids;
        for (const auto& [id, item] : items) {
            if (fits(*item)) ids.push_back(id);
        }
        return ids;
    }
    static engine::Ref<T> FindItem(const std::predicate<const T&> auto& fits) {
        for (const auto& [id, item] : items) {
            if (fits(*item)) return item;
        }
        return nullptr;
    }

    // An app scenario narrows the group; the backup keeps all of it meanwhile.
    static void BackupItems() { infosDictionaryBackup = items; }
    static void LoadBackupedItems() { items = infosDictionaryBackup; }

protected:
    static void NarrowTo(const std::vector<std::string>& ids) {
        items.Clear();
        for (const auto& [id, item] : infosDictionaryBackup) {
            if (std::ranges::count(ids, id) > 0) items.Add(id, item);
        }
    }
    static void Clear() {
        items.Clear();
        infosDictionaryBackup.Clear();
        DefaultID.clear();
    }

private:
    inline static engine::OrderedMap<std::string, engine::Ref<T>> items;
    inline static engine::OrderedMap<std::string, engine::Ref<T>> infosDictionaryBackup;
};

} // namespace Lotmark
