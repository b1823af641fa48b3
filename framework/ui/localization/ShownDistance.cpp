/*
 * Lets the convert hook decide when one is set, and otherwise keeps the kilometres and translates
 * their unit.
 */
#include "framework/ui/localization/ShownDistance.h"

#include "framework/ui/localization/Translation.h"

namespace Nembrio::Localization {

ShownDistance ShownDistance::Of(float kilometres) {
    if (convert) return convert(kilometres);
    return {kilometres, Translate("DistanceKilometers", true)};
}

} // namespace Nembrio::Localization
