#pragma once

#include "framework/core/config/ConfigNode.h"
#include "game/common/catalogues/Item.h"

namespace Lotmark {

// The items of a catalogue as they are configured. A node of this kind describes the list itself:
// c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
template <std::derived_from<Item> T>
class ItemsConfigNode : public Nembrio::Config::ConfigNode {
public:
    using ItemType = T;
    using List = std::vector<engine::Ref<T>>;

    List items;

    // An app scenario narrows `items`; the backup keeps the whole list meanwhile.
    void BackupItems() { infosBackup = GetOriginalInfos(); }
    const List& GetOriginalInfos() const { return infosBackup.empty() ? items : infosBackup; }
    void RestoreItems() { items = GetOriginalInfos(); }

private:
    List infosBackup;
};

} // namespace Lotmark
