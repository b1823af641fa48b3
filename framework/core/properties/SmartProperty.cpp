/*
 * Describes the untyped property interface and instantiates SmartProperty for a fixed set of value
 * types.
 */
#include "framework/core/properties/SmartProperty.h"

#include "engine/base/DateTime.h"
#include "engine/base/IntVector2.h"
#include "engine/base/Vector2.h"
#include "engine/base/Vector3.h"

namespace Nembrio {

using namespace engine;

DESCRIBE(ISmartProperty) {
    c.Base<Described>();
}

// Those that configuration may name although no code uses them.
template class SmartProperty<bool>;
// Explicit instantiation also creates the static member `description`, whose initializer describes
// the class; a type that is merely mentioned would not get that.
template class SmartProperty<std::int32_t>;
template class SmartProperty<std::int64_t>;
template class SmartProperty<float>;
template class SmartProperty<double>;
template class SmartProperty<std::string>;
template class SmartProperty<engine::DateTime>;
template class SmartProperty<TimeSpan>;
template class SmartProperty<Vector2>;
template class SmartProperty<IntVector2>;
template class SmartProperty<Vector3>;

} // namespace Nembrio
