#pragma once

#include "engine/ui/Image.h"

namespace Lotmark {

// One star, with a picture for each tier.
class UIStar final : public engine::Component {
    DESCRIBED(UIStar)

public:
    enum Tier { Empty, Bronze, Silver, Gold, Special };

    std::vector<engine::Handle<engine::Image>> starImages; // by tier

    int Level() const { return level; }
    void SetLevel(int tier);
    void SetStar(int tier); // shows that picture alone, and leaves the level as it is
    void DisableAllImages();

    // One picture, whatever the others do.
    bool IsOn(Tier tier) const { return starImages.at(tier)->IsEnabled(); }
    void SetOn(Tier tier, bool on) { starImages.at(tier)->SetEnabled(on); }

private:
    int level = Empty;
};

} // namespace Lotmark
