#pragma once

#include "framework/core/config/ConfigNode.h"
#include "game/common/catalogues/Item.h"

namespace Lotmark {

// The items of a catalogue as they are configured. A node of this kind describes the list itself:
// c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
template <std::derived_from<Item> T>
class ItemsConfigNode : public Nembrio::Config::ConfigNode {
public:
    std::vector<engine::Ref<T>> items;
};

} // namespace Lotmark
