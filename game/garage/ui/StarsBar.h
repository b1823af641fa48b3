#pragma once

#include "engine/scene/Template.h"
#include "game/ui/stars/UIStar.h"

namespace Lotmark {

// Shows a number of upgrades on a few stars: each pass along them raises them by one tier.
class StarsBar final : public engine::Component {
    DESCRIBED(StarsBar)

public:
    std::vector<engine::Handle<UIStar>> stars; // empty: its children, or new ones from the template
    engine::Ref<engine::Template> starTemplate;
    int starsNumber = 5;
    bool startsWithOneStar = false; // no upgrade is one bronze star

    void Init();
    void SetStars(int val, int maxStars = -1); // -1: as many stars as before
    void SetNextUpgradeStar();                 // marks the star that the next upgrade raises

    int Level() const { return level; }
    void SetLevel(int value) { level = value; } // shows nothing
    const std::string& VehicleId() const { return vehicleId; }
    void SetVehicleId(std::string id); // shows that car's upgrades

    void OnCreated() override { Init(); }

private:
    void FindOrMakeStars();
    int Filled() const { return std::max(level + (startsWithOneStar ? 1 : 0), 0); }
    int StarsInUse() const { return std::min(starsNumber, int(stars.size())); }

    std::string vehicleId;
    int level = 0;
};

// Names a template in a configuration.
struct UITemplateConfiguration {
    std::string templateName;
};

// A bar of stars as a configuration describes it.
struct UIStarsBarConfiguration : UITemplateConfiguration {
    int numberOfStars = 0;
    int numberOfLevels = 0;
};

} // namespace Lotmark
