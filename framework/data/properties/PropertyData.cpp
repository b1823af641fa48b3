/*
 * Names what is stored of a record, its value and version, and the former type names it goes by.
 */
#include "framework/data/properties/PropertyData.h"

namespace Nembrio::Data {

using namespace engine;

DESCRIBE(PropertyData) {
    c.Base<Described>();
    c.Formerly("Nembrio.Data.PropertyData, Lotmark").Formerly("Nembrio.Data.PropertyData, Data");
    c.FIELD(property).FIELD(version);
}

} // namespace Nembrio::Data
