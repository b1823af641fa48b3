#pragma once

#include "engine/base/Event.h"
#include "engine/reflect/Describe.h"

namespace Nembrio {

// An observable value whose type is known only at run time; always a SmartProperty.
class ISmartProperty : public engine::Described {
    DESCRIBED(ISmartProperty)

public:
    virtual const engine::Class& ValueClass() const = 0;
    virtual engine::Value UntypedValue() const = 0;
    virtual void SetUntypedValue(const engine::Value& value) = 0; // throws when it is of another class
    virtual std::string ToString() const = 0;                     // "null" for no value

    engine::Event<ISmartProperty&> SmartPropertyValueChanged; // after the typed events
};

} // namespace Nembrio
