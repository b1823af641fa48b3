#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark::UI {

// On the button that buys freedom from adverts: it shows the price, and is there only in a game that has
// adverts.
class RemoveAdsOffer final : public engine::Component {
    DESCRIBED(RemoveAdsOffer)

public:
    engine::Handle<Nembrio::UI::Label> price;

    void OnCreated() override;
    void OnEnabled() override { ShowPrice(); }

private:
    void ShowPrice() const;
};

} // namespace Lotmark::UI
