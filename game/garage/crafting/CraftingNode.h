#pragma once

#include "game/common/catalogues/Catalogue.h"

namespace Lotmark::Garage {

// A node of the configuration that is asked for at each use, so that nobody keeps one across a restart of the
// services: UpgradesConfigNode::Read()->GetCarIdleBonus("hatch").
template <class Node>
class CraftingNode : public Nembrio::Config::ConfigNode {
public:
    std::string Key() const override { return std::string(Node::configKey); }

    // An empty one when none is configured.
    static engine::Ref<Node> Read() {
        engine::Ref<Node> configured = ReadCatalogueNode<Node>();
        return configured ? configured : engine::Make<Node>();
    }
};

} // namespace Lotmark::Garage
