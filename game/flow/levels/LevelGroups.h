#pragma once

#include "game/common/catalogues/Catalogue.h"

namespace Lotmark {

// What sets a group of levels apart.
struct LevelGroupParams {
    bool isSandbox = false;
};

// Levels that belong together.
class LevelGroup final : public Item {
    DESCRIBED(LevelGroup)

public:
    std::string id;
    std::string levelGroupNameLocaleKey;
    LevelGroupParams parameters;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return levelGroupNameLocaleKey; }
};

// The level groups as they are configured.
class LevelGroupsConfigNode final : public ItemsConfigNode<LevelGroup> {
    DESCRIBED(LevelGroupsConfigNode)

public:
    static constexpr std::string_view configKey = "lotmark_levelGroups";
    std::string Key() const override { return std::string(configKey); }
};

// The catalogue of level groups.
class LevelGroups final : public Catalogue<LevelGroups, LevelGroupsConfigNode> {
    DESCRIBED(LevelGroups)
};

} // namespace Lotmark
