#pragma once

#include "engine/scene/Template.h"
#include "game/ui/stars/UIStar.h"

namespace Lotmark {

// Shows a rank as that many stars: bronze up to 5, silver up to 10, gold up to 15.
class StarsPanel final : public engine::Component {
    DESCRIBED(StarsPanel)

public:
    std::vector<engine::Handle<UIStar>> stars;
    engine::Ref<engine::Template> starTemplate;
    int maxRank = 0;

    void SetNumberOfStars(int n); // new ones in place of all that it has
    void SetRank(int n);          // over what they show already
};

} // namespace Lotmark
