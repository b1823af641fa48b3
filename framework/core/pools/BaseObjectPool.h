#pragma once

#include "framework/core/pools/IObjectPool.h"

#include <unordered_set>
#include <vector>

namespace Nembrio {

// What all pools do. An element that was destroyed by somebody else is dropped when the pool meets it, and
// replaced by the next Get.
template <class E>
class BaseObjectPool : public IObjectPool<E> {
public:
    int Count() const override { return Active() + Inactive(); }
    int Active() const override { return int(inUse.size()); }
    int Inactive() const override { return int(inactive.size()); }
    std::uint32_t MaximumInactiveElements() const override { return maximumInactive; }
    void SetMaximumInactiveElements(std::uint32_t maximum) override { maximumInactive = maximum; }

    E Get() override {
        while (!inactive.empty() && !inactive.back().value()) inactive.pop_back();
        if (inactive.empty()) Add();
        E element = inactive.back().value();
        inUse.insert(std::move(inactive.back()));
        inactive.pop_back();
        OnObjectTaken(element);
        return element;
    }

    void Release(const E& released) override {
        Entry entry = inUse.extract(released);
        if (entry.empty()) return;
        E element = entry.value();
        if (!element) return;
        bool isKept = maximumInactive == 0 || inactive.size() < maximumInactive;
        if (isKept) inactive.push_back(std::move(entry));
        OnObjectReturned(element);
        if (!isKept) DestroyElement(element);
    }

    void Clear() override {
        while (!inactive.empty()) {
            E element = inactive.back().value();
            inactive.pop_back();
            if (element) DestroyElement(element);
        }
    }

    void Populate(std::uint32_t size) override {
        while (inactive.size() < size) Add();
    }

protected:
    virtual E CreateElement() = 0;
    virtual void DestroyElement(const E& element) = 0;
    virtual void OnObjectTaken(const E&) {}
    virtual void OnObjectReturned(const E&) {}

private:
    // Elements move between the two with their entries, so that nothing is allocated for it.
    using Set = std::unordered_set<E>;
    using Entry = typename Set::node_type;

    void Add() {
        Set made;
        made.insert(CreateElement());
        inactive.push_back(made.extract(made.begin()));
    }

    std::vector<Entry> inactive; // the last one goes first
    Set inUse;
    std::uint32_t maximumInactive = 0;
};

} // namespace Nembrio
