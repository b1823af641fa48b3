#pragma once

#include "engine/reflect/Describe.h"
#include "framework/core/config/ExternalUpdates.h"

namespace Lotmark {

// One entry of a catalogue: a vehicle, a garage, a theme.
class Item : public engine::Described, public Nembrio::IKeyedEntry {
    DESCRIBED(Item)

public:
    virtual const std::string& ID() const = 0;
    virtual std::string DisplayNameKey() const = 0; // of its name among the texts
    std::string EntryKey() const override { return ID(); }

protected:
    static std::string NameKeyOfStoreItem(const std::string& storeKey); // empty when the store has none
};

// The first of a configured list that has this id, or none.
template <class T>
engine::Ref<T> FindByID(const std::vector<engine::Ref<T>>& list, std::string_view id) {
    for (const engine::Ref<T>& item : list) {
        if (item->ID() == id) return item;
    }
    return nullptr;
}

} // namespace Lotmark
