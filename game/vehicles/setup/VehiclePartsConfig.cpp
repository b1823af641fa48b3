/*
 * Reads the catalogue of parts and answers questions about it. A part's kind is chosen by the name
 * of its class, which picks one of nine typed lists, and the parts found are then narrowed down to
 * those that fit an axle. Unknown bodies and unknown kinds fail a Check, while a known kind with
 * no fitting part gives an empty list.
 */
#include "game/vehicles/setup/VehiclePartsConfig.h"

#include "engine/base/Check.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "game/common/catalogues/Catalogue.h"

namespace Kordyn {

using namespace engine;
using Nembrio::Log;

DESCRIBE(VehiclePartsConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(bodies).FIELD(engines).FIELD(transmissions).FIELD(brakes);
    c.FIELD(suspensions).FIELD(wheelBrakes).FIELD(wheels).FIELD(tires).FIELD(wings);
}

Ref<VehiclePartsConfig> VehiclePartsConfig::Read() {
    Ref<VehiclePartsConfig> configured = Lotmark::ReadCatalogueNode<VehiclePartsConfig>();
    // The empty catalogue spares callers a test for null.
    return configured ? configured : Make<VehiclePartsConfig>();
}

std::string VehiclePartsConfig::GetBodyTypeId(std::string_view id) const {
    Ref<Settings::Parts::Body> body = GetBody(id);
    Check(bool(body), "there is no body of this id");
    return body->partType;
}

std::vector<Ref<VehicleItem>> VehiclePartsConfig::GetParts(VehicleItem::Axel placement,
                                                           std::string_view partType) const {
    std::vector<Ref<VehicleItem>> parts;
    // Copies the list only if its class has the wanted name, and tells whether it did. The ||
    // chain below stops at the first match, so at most one list is taken.
    auto take = [&]<class Part>(const std::vector<Ref<Part>>& list) {
        if (ClassOf<Part>().Name() != partType) return false;
        // Null entries are dropped here because the logging and the filter below dereference every
        // part.
        std::ranges::copy_if(list, std::back_inserter(parts),
                             [](const Ref<Part>& part) { return bool(part); });
        return true;
    };
    bool isKind = take(bodies) || take(engines) || take(transmissions) || take(brakes) || take(suspensions) ||
                  take(wheelBrakes) || take(wheels) || take(tires) || take(wings);
    Check(isKind, "there is no kind of part of this name");

    Log::InfoFormat("{0}", partType);
    Log::InfoFormat("{0}", placement);
    Log::InfoFormat("{0}", parts.size());
    for (const Ref<VehicleItem>& part : parts)
        Log::InfoFormat("{0}: {1}, {2}", part->displayName, part->axel, part->id);
    // For FrontAxel this keeps the parts marked FrontAxel or AnyAxel and drops RearAxel, OtherAxel
    // and None. Asking for AnyAxel keeps only those marked AnyAxel.
    std::erase_if(parts, [placement](const Ref<VehicleItem>& part) {
        return part->axel != placement && part->axel != VehicleItem::Axel::AnyAxel;
    });
    Log::InfoFormat("{0}", parts.size());
    return parts;
}

} // namespace Kordyn
