#pragma once

#include "engine/base/HashIndex.h"

#include <algorithm>
#include <bit>
#include <functional>
#include <initializer_list>
#include <list>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

// How a map's key is hashed and looked up; texts are found by any kind of text without a copy.
template <class Key>
struct MapKey {
    using View = const Key&;
};
template <>
struct MapKey<std::string> {
    using View = std::string_view;
};

// A dictionary that keeps the order in which its keys were added, and finds by hash once it has many.
// Pointers and references to entries stay valid until the entry is erased.
template <class Key, class T>
class OrderedMap {
    using View = typename MapKey<Key>::View;
    using Entries = std::list<std::pair<const Key, T>>;

public:
    using key_type = Key;
    using mapped_type = T;
    using value_type = std::pair<const Key, T>;
    using iterator = typename Entries::iterator;
    using const_iterator = typename Entries::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> list) {
        for (const value_type& entry : list) Add(entry.first, entry.second);
    }
    OrderedMap(const OrderedMap& other) {
        for (const value_type& entry : other) Add(entry.first, entry.second);
    }
    OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept {
        Swap(other);
        return *this;
    }

    size_t Size() const { return entries.size(); }
    bool Empty() const { return entries.empty(); }
    iterator begin() { return entries.begin(); }
    iterator end() { return entries.end(); }
    const_iterator begin() const { return entries.begin(); }
    const_iterator end() const { return entries.end(); }

    bool Contains(View key) const { return Find(key) != nullptr; }
    // None when the key is missing.
    T* Find(View key) {
        iterator found = Locate(key);
        return found == end() ? nullptr : &found->second;
    }
    const T* Find(View key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    // Throws when the key is missing.
    T& At(View key) {
        T* value = Find(key);
        if (!value) throw std::out_of_range("no such key in the map");
        return *value;
    }
    const T& At(View key) const { return const_cast<OrderedMap*>(this)->At(key); }
    // Adds a default value when the key is missing.
    T& operator[](View key) {
        T* value = Find(key);
        return value ? *value : Append(Key(key), T());
    }

    // False, and nothing changes, when the key is there already.
    bool Add(Key key, T value) {
        if (Contains(key)) return false;
        Append(std::move(key), std::move(value));
        return true;
    }
    // A key that is there already keeps its place.
    void Set(Key key, T value) {
        if (T* old = Find(key)) {
            *old = std::move(value);
        } else {
            Append(std::move(key), std::move(value));
        }
    }
    bool Erase(View key) {
        iterator entry = Locate(key);
        if (entry == end()) return false;
        Erase(entry);
        return true;
    }
    // Gives the entry after the erased one.
    iterator Erase(iterator entry) {
        if (index) index->Remove(HashOf(entry->first), PlaceOf(entry));
        return entries.erase(entry);
    }
    void Clear() {
        index.reset();
        entries.clear();
    }
    void Swap(OrderedMap& other) noexcept {
        entries.swap(other.entries);
        index.swap(other.index);
    }

    // The same keys with the same values, in any order.
    bool operator==(const OrderedMap& other) const {
        if (Size() != other.Size()) return false;
        for (const auto& [key, value] : entries) {
            const T* match = other.Find(key);
            if (!match || !(*match == value)) return false;
        }
        return true;
    }

private:
    static constexpr size_t few = 8; // entries, which are looked through in turn

    static size_t HashOf(View key) { return std::hash<std::remove_cvref_t<View>>()(key); }
    // The index knows an iterator as the pointer that it is.
    static HashIndex::Entry PlaceOf(iterator entry) { return std::bit_cast<HashIndex::Entry>(entry); }
    static iterator EntryAt(HashIndex::Entry place) { return std::bit_cast<iterator>(place); }

    iterator Locate(View key) {
        if (!index) {
            return std::find_if(begin(), end(),
                                [&](const value_type& entry) { return View(entry.first) == key; });
        }
        HashIndex::Entry found =
            index->Find(HashOf(key), &key, [](HashIndex::Entry place, const void* wanted) {
                return View(EntryAt(place)->first) ==
                       *static_cast<const std::remove_reference_t<View>*>(wanted);
            });
        return found ? EntryAt(found) : end();
    }

    T& Append(Key key, T value) {
        entries.emplace_back(std::move(key), std::move(value));
        iterator added = std::prev(end());
        if (index) {
            index->Add(HashOf(added->first), PlaceOf(added));
        } else if (Size() > few) {
            index = std::make_unique<HashIndex>();
            for (iterator entry = begin(); entry != end(); ++entry)
                index->Add(HashOf(entry->first), PlaceOf(entry));
        }
        return added->second;
    }

    Entries entries;
    std::unique_ptr<HashIndex> index; // of many entries
};

} // namespace engine
