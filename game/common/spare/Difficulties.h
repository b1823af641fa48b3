#pragma once

#include "game/common/catalogues/Catalogue.h"

namespace Lotmark {

// What a difficulty changes.
struct DifficultyParams {
    float timeMultiplier = 1;
    int freeRetriesCount = 0;
    bool infiniteRetries = false;
    float scaleMultiplier = 1;
    float maxPowerMultiplier = 1;
    float maxTorqueMultiplier = 1;
};

// How hard the game is.
class Difficulty : public Item {
    DESCRIBED(Difficulty)

public:
    std::string id;
    std::string nameLocaleKey;
    DifficultyParams parameters;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return nameLocaleKey; }
};

// The difficulties as they are configured.
class DifficultiesConfigNode : public ItemsConfigNode<Difficulty> {
    DESCRIBED(DifficultiesConfigNode)

public:
    static constexpr std::string_view configKey = "lotmark_difficulties";
    std::string Key() const override { return std::string(configKey); }
};

// The catalogue of difficulties.
class Difficulties : public Catalogue<Difficulties, DifficultiesConfigNode> {
    DESCRIBED(Difficulties)
};

} // namespace Lotmark
