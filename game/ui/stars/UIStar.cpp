/*
 * Shows the picture of a star's tier, and stores the level apart from what is visible.
 */
#include "game/ui/stars/UIStar.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIStar) {
    c.Base<Component>().FIELD(starImages);
}

void UIStar::SetLevel(int tier) {
    level = tier;
    SetStar(tier);
}

void UIStar::SetStar(int tier) {
    // A tier outside the list matches no picture, so all go off.
    for (int i = 0; i < std::ssize(starImages); ++i) starImages[i]->SetEnabled(i == tier);
}

void UIStar::DisableAllImages() {
    for (const Handle<Image>& picture : starImages) picture->SetEnabled(false);
}

} // namespace Lotmark
