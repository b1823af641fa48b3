#pragma once

#include <cstdint>

namespace Nembrio {

// Keeps elements for reuse. Elements are Refs or Handles.
template <class E>
class IObjectPool {
public:
    virtual ~IObjectPool() = default;

    virtual int Count() const = 0; // in use and inactive together
    virtual int Active() const = 0;
    virtual int Inactive() const = 0;
    virtual std::uint32_t MaximumInactiveElements() const = 0; // 0: no limit
    virtual void SetMaximumInactiveElements(std::uint32_t maximum) = 0;

    virtual E Get() = 0;
    virtual void Release(const E& element) = 0;    // nothing when it is not in use
    virtual void Clear() = 0;                      // destroys the inactive ones
    virtual void Populate(std::uint32_t size) = 0; // makes elements until so many are inactive
};

} // namespace Nembrio
