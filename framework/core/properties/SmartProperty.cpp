#include "framework/core/properties/SmartProperty.h"

#include "engine/base/DateTime.h"
#include "engine/base/IntVector2.h"
#include "engine/base/Vector2.h"
#include "engine/base/Vector3.h"

namespace Nembrio {

DESCRIBE(ISmartProperty) {
    c.Base<engine::Described>();
}

// Those that configuration may name although no code uses them.
template class SmartProperty<bool>;
template class SmartProperty<std::int32_t>;
template class SmartProperty<std::int64_t>;
template class SmartProperty<float>;
template class SmartProperty<double>;
template class SmartProperty<std::string>;
template class SmartProperty<engine::DateTime>;
template class SmartProperty<engine::TimeSpan>;
template class SmartProperty<engine::Vector2>;
template class SmartProperty<engine::IntVector2>;
template class SmartProperty<engine::Vector3>;

} // namespace Nembrio
