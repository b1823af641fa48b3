#pragma once

#include "framework/core/services/RunningService.h"
#include "game/common/catalogues/ItemsConfigNode.h"

namespace Lotmark {

// The node under this key; none, and a line in the log, when the configuration has none.
engine::Ref<engine::Described> ReadCatalogueNode(const engine::Class& type, std::string_view key);
template <class Node>
engine::Ref<Node> ReadCatalogueNode() {
    return engine::As<Node>(ReadCatalogueNode(engine::ClassOf<Node>(), Node::configKey));
}

// The service that holds all of one kind of item, as `Node::configKey` lists them:
// VehiclesInfo::GetItem("hatch").
//
//     class LevelGroups : public Catalogue<LevelGroups, LevelGroupsConfigNode> { DESCRIBED(LevelGroups) };
//     DESCRIBE(LevelGroups) { c.Base<Nembrio::CoreService>(); }
template <class Service, class Node>
class Catalogue : public Nembrio::RunningService<Service> {
    using T = typename Node::ItemType;

public:
    using Nembrio::RunningService<Service>::Current;

    static const engine::Ref<Node>& Config() { return Current().config; } // none when nothing is configured

    // Adds to what is there. Of items with one id the last one stays.
    static void LoadItems(const engine::Ref<ItemsConfigNode<T>>& itemsConfig) {
        if (!itemsConfig) return;
        bool isFirst = true;
        for (const engine::Ref<T>& item : itemsConfig->items) {
            if (std::exchange(isFirst, false)) Current().defaultID = item->ID();
            Current().items.Set(item->ID(), item);
        }
    }

    static const std::string& DefaultID() { return Current().defaultID; } // of the first configured item
    static engine::Ref<T> Default() {
        return Current().defaultID.empty() ? nullptr : GetItem(Current().defaultID);
    }

    // None for an unknown id.
    static engine::Ref<T> GetItem(std::string_view id) {
        const engine::Ref<T>* found = Current().items.Find(id);
        return found ? *found : nullptr;
    }
    static bool TryGetItem(std::string_view id, engine::Ref<T>& item) { return bool(item = GetItem(id)); }
    static bool ContainsItem(std::string_view id) { return Current().items.Contains(id); }

    // In the order of the configuration.
    static std::vector<std::string> GetAllIDs() {
        return FindIDs([](const T&) { return true; });
    }
    static std::vector<engine::Ref<T>> GetAllItems() {
        std::vector<engine::Ref<T>> all;
        for (const auto& [id, item] : Current().items) all.push_back(item);
        return all;
    }
    static std::vector<std::string> FindIDs(const std::predicate<const T&> auto& fits) {
        std::vector<std::string> ids;
        for (const auto& [id, item] : Current().items) {
            if (fits(*item)) ids.push_back(id);
        }
        return ids;
    }
    static engine::Ref<T> FindItem(const std::predicate<const T&> auto& fits) {
        for (const auto& [id, item] : Current().items) {
            if (fits(*item)) return item;
        }
        return nullptr;
    }

    // An app scenario narrows the group; the backup keeps all of it meanwhile.
    static void BackupItems() { Current().infosDictionaryBackup = Current().items; }
    static void LoadBackupedItems() { Current().items = Current().infosDictionaryBackup; }

protected:
    void Initialize() override {
        config = ReadCatalogueNode<Node>();
        LoadItems(config);
        BackupItems();
        if (config) updates = config->UpdatedExternally.Add(&TakeUpdate);
    }
    void Deinitialize() override {
        updates.End();
        if (config) config->RestoreItems();
    }

    static void NarrowTo(const std::vector<std::string>& ids) {
        LoadBackupedItems();
        for (const std::string& id : GetAllIDs()) {
            if (std::ranges::count(ids, id) == 0) Current().items.Erase(id);
        }
    }

private:
    // What a patch takes out stays until the next start, as the player may be using it.
    static void TakeUpdate() {
        auto before = std::exchange(Current().items, {});
        LoadItems(Config());
        for (const auto& [id, item] : before) {
            if (!ContainsItem(id)) Current().items.Add(id, item);
        }
        BackupItems();
    }

    engine::Ref<Node> config;
    engine::Subscription updates;
    engine::OrderedMap<std::string, engine::Ref<T>> items;
    engine::OrderedMap<std::string, engine::Ref<T>> infosDictionaryBackup;
    std::string defaultID;
};

} // namespace Lotmark
