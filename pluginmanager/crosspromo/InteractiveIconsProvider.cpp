/*
 * Fills the strip of a banner with places for icons. ShowBanner works out the places, registers
 * them and keeps those that the manager confirms; HideBanner gives back just these. The kept list
 * is also the state: while it is empty, no banner counts as shown.
 */
#include "pluginmanager/crosspromo/InteractiveIconsProvider.h"

#include "engine/render/Screen.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/crosspromo/PMInteractiveIconsManager.h"

namespace PM {

using namespace engine;

DESCRIBE(InteractiveIconsProvider) {
    c.Base<IProvider>();
}

namespace {

// As many icons as fit beside each other on the shorter side of the screen.
std::vector<PMInteractiveIconPlace> PlacesAt(BannerPosition position) {
    int width = Screen::Width(), height = Screen::Height();
    bool isLarge = std::max(width, height) > 1500;
    int size = isLarge ? 180 : 90, margin = isLarge ? 8 : 4;
    int slot = size + margin, half = size / 2 + margin / 2;
    // On 1080 x 1920 a slot is 180 + 8 = 188 pixels, so 1080 / 188 gives 5 icons. In the middle
    // their centres begin at 94 + 540 - 470 = 164 and end at 916, evenly around 540.
    int count = std::min(width, height) / slot;
    // Relies on the order of the enum: the positions at the bottom must not come after
    // BottomRight.
    bool isBelow = position <= BannerPosition::BottomRight;
    int x = half + width / 2 - count * slot / 2;
    if (position == BannerPosition::BottomLeft) x = half;
    if (position == BannerPosition::BottomRight) x = width + half - count * slot;
    std::vector<PMInteractiveIconPlace> places;
    for (int i = 0; i < count; ++i) places.push_back({x + i * slot, isBelow ? half : height - half, size});
    return places;
}

} // namespace

void InteractiveIconsProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    PlaceBelow(parent);
}

// False when no place was accepted: somebody else may then fill the strip.
bool InteractiveIconsProvider::ShowBanner(BannerPosition position) {
    icons = PlacesAt(position);
    for (const PMInteractiveIconPlace& icon : icons)
        PluginManager::RegisterInteractiveIconPlace(icon.x, icon.y, icon.iconSize);
    Handle<PMInteractiveIconsManager> manager = PMInteractiveIconsManager::Instance();
    // Whether a place was accepted is asked afterwards by its coordinates. Without a manager all
    // are dropped and the result is false.
    std::erase_if(icons, [&](const PMInteractiveIconPlace& icon) {
        return !manager || !manager->IsIconPlaceRegistered(icon.x, icon.y);
    });
    return IsBannerShowed();
}

bool InteractiveIconsProvider::HideBanner() {
    if (!IsBannerShowed()) return true;
    // The list is emptied first, so IsBannerShowed is already false for those who hear
    // BannerHideEvent.
    for (const PMInteractiveIconPlace& icon : std::exchange(icons, {}))
        PluginManager::UnregisterInteractiveIconPlace(icon.x, icon.y, 0);
    BannerHideEvent.Raise();
    return true;
}

} // namespace PM
