#pragma once

#include "engine/reflect/Describe.h"

namespace Lotmark {

// One entry of a catalogue: a vehicle, a garage, a theme.
class Item : public engine::Described {
    DESCRIBED(Item)

public:
    virtual const std::string& ID() const = 0;
    virtual std::string DisplayNameKey() const = 0; // of its name among the texts
};

} // namespace Lotmark
