#pragma once

#include <functional>
#include <initializer_list>
#include <list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_set>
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

// A dictionary that finds by hash and keeps the order in which its keys were added.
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
        index.reserve(other.Size());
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

    bool Contains(View key) const { return index.contains(key); }
    // None when the key is missing.
    T* Find(View key) {
        auto found = index.find(key);
        return found == index.end() ? nullptr : &(*found)->second;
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
        auto found = index.find(key);
        if (found == index.end()) return false;
        iterator entry = *found;
        index.erase(found);
        entries.erase(entry);
        return true;
    }
    // Gives the entry after the erased one.
    iterator Erase(iterator entry) {
        index.erase(index.find(View(entry->first)));
        return entries.erase(entry);
    }
    void Clear() {
        index.clear();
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
    struct Hash {
        using is_transparent = void;
        size_t operator()(View key) const { return std::hash<std::remove_cvref_t<View>>()(key); }
        size_t operator()(iterator entry) const { return (*this)(View(entry->first)); }
    };
    struct Equal {
        using is_transparent = void;
        bool operator()(iterator a, iterator b) const { return a == b; }
        bool operator()(View key, iterator entry) const { return key == View(entry->first); }
        bool operator()(iterator entry, View key) const { return key == View(entry->first); }
    };

    T& Append(Key key, T value) {
        entries.emplace_back(std::move(key), std::move(value));
        index.insert(std::prev(entries.end()));
        return entries.back().second;
    }

    Entries entries;
    std::unordered_set<iterator, Hash, Equal> index;
};

} // namespace engine
