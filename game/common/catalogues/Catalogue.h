#pragma once

#include "framework/core/services/CoreService.h"
#include "game/common/catalogues/ItemsGroup.h"

namespace Lotmark {

// The node under this key; none, and a line in the log, when the configuration has none.
engine::Ref<engine::Described> ReadCatalogueNode(const engine::Class& type, std::string_view key);
template <class Node>
engine::Ref<Node> ReadCatalogueNode() {
    return engine::As<Node>(ReadCatalogueNode(engine::ClassOf<Node>(), Node::configKey));
}

// The service that fills the group of one kind of item from `Node::configKey`, and empties it again.
//
//     class Difficulties : public Catalogue<DifficultiesConfigNode> { DESCRIBED(Difficulties) };
//     DESCRIBE(Difficulties) { c.Base<Nembrio::CoreService>(); }
template <class Node>
class Catalogue : public Nembrio::CoreService, public ItemsGroup<typename Node::ItemType> {
    using Group = ItemsGroup<typename Node::ItemType>;

public:
    inline static engine::Ref<Node> config; // none when nothing is configured

protected:
    void Initialize() override {
        config = ReadCatalogueNode<Node>();
        Group::LoadItems(config);
        Group::BackupItems();
    }
    void Deinitialize() override {
        if (config) std::exchange(config, nullptr)->RestoreItems();
        Group::Clear();
    }
};

} // namespace Lotmark
