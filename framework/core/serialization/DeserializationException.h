#pragma once

#include <stdexcept>

namespace Nembrio::Serialization {

// Stored data that can't be read back into an object.
class DeserializationException : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

} // namespace Nembrio::Serialization
