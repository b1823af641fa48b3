/*
 * Passes the creation, destruction and reset of pool elements on to stored functions, of which
 * only the creator is required.
 */
#pragma once

#include "framework/core/pools/BaseObjectPool.h"

#include <functional>

namespace Nembrio {

// A pool whose elements are made and destroyed by functions.
template <class E>
class ObjectPool final : public BaseObjectPool<E> {
public:
    using Creator = std::function<E()>;
    using Action = std::function<void(const E&)>;

    explicit ObjectPool(Creator creator, Action destructor = {}, Action resetter = {},
                        std::uint32_t initialSize = 0)
        : creator(std::move(creator)), destructor(std::move(destructor)), resetter(std::move(resetter)) {
        // Comes after the functions are stored, since creating an element calls creator.
        this->Populate(initialSize);
    }

protected:
    E CreateElement() override { return creator(); }
    void DestroyElement(const E& element) override {
        // Calling an empty std::function throws, so a missing destructor is skipped, as a missing
        // resetter is below.
        if (destructor) destructor(element);
    }
    void OnObjectReturned(const E& element) override {
        if (resetter) resetter(element);
    }

private:
    Creator creator;
    Action destructor;
    Action resetter; // runs on each released element
};

} // namespace Nembrio
