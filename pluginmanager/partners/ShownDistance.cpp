/*
 * Lets the game's converter choose number and unit, and without one keeps the kilometres with
 * their translated unit.
 */
#include "pluginmanager/partners/ShownDistance.h"

#include "framework/ui/localization/Translation.h"

namespace partners {

ShownDistance ShownDistance::Of(float kilometres) {
    if (convert) return convert(kilometres);
    return {kilometres, Nembrio::Localization::Translate("DistanceKilometers", true)};
}

} // namespace partners
