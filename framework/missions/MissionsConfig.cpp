/*
 * Finds configuration nodes by the class named in their type tag and checks the missions they
 * hold. FindTaggedNodes looks at the tag of each top-level tree and deserializes the tree only
 * when the class fits, so unrelated nodes are passed over cheaply.
 */
#include "framework/missions/MissionsConfig.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/serialization/Json.h"
#include "framework/core/serialization/StoredValues.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(MissionsBaseConfig) {
    c.Base<Config::ConfigNode>();
}
DESCRIBE(MissionsConfig) {
    c.Base<MissionsBaseConfig>().FIELD(missions);
}

bool MissionsBaseConfig::IsValid() const {
    // The missions are looked at only once the node itself has passed.
    return ConfigNode::IsValid() &&
           AreValid(Format("The node \"{0}\" ({1})", Key(), GetClass().ShortName()), Missions());
}

std::vector<Ref<Config::ConfigNode>> FindTaggedNodes(const Class& base) {
    std::vector<Ref<Config::ConfigNode>> nodes;
    for (const auto& [key, tree] : Core::Config()->PropertyTrees()) {
        auto tag = tree->GetProperty(Serialization::Json::EncodedTypeKey);
        const Class* type = tag ? Serialization::FindStoredClass(tag->Value()) : nullptr;
        // A tree without a tag and a tag without a known class both end up here with no type and
        // are skipped silently.
        if (!type || !type->DerivesFrom(base)) continue;
        // A fitting class that is no ConfigNode gives none here and is left out as well.
        if (auto node = As<Config::ConfigNode>(Core::Config()->GetDeserializedPropertyTree(*type, key)))
            nodes.push_back(node);
    }
    return nodes;
}

} // namespace Nembrio::Missions
