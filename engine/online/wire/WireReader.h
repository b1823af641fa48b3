#pragma once

#include "engine/online/wire/Protocol.h"
#include "engine/online/wire/Write.h"

namespace engine::online {

// Decodes what a WireWriter wrote, from bytes that anybody may have made up. It throws nothing: the first
// fault is kept, and from then on nothing more is read.
class WireReader {
public:
    enum class Fault { None, NotFinite, TooLarge, Undecodable };

    explicit WireReader(ByteView bytes) : rest(bytes) {}

    // False after a fault. A text that is no part of a value is a name, and limited as such.
    template <class... F>
    bool Read(F&... fields) {
        (Get(fields), ...);
        return fault == Fault::None;
    }
    // The same for the last fields: bytes beyond them are a fault.
    template <class... F>
    bool ReadLast(F&... fields) {
        if (Read(fields...) && !rest.empty()) Fail(Fault::Undecodable);
        return fault == Fault::None;
    }

    // Stands for a list of values that is checked and not kept, which allocates nothing.
    struct CheckedValues {};

    ByteView Rest() const { return rest; }
    Fault FaultFound() const { return fault; }

private:
    void Get(bool&);
    void Get(std::uint8_t&);
    void Get(std::uint64_t&);
    void Get(std::int32_t&);
    void Get(float&);
    void Get(Time&);
    void Get(ByteView&);
    void Get(std::string& name);
    void Get(Vector2& v) { Read(v.x, v.y); }
    void Get(Vector3& v) { Read(v.x, v.y, v.z); }
    void Get(Quaternion& q) { Read(q.x, q.y, q.z, q.w); }
    void Get(Value&);
    void Get(CheckedValues&);
    void Get(Write&);
    void Get(RoomOptions&);
    void Get(RoomPlayer&);
    void Get(Room&);

    // Who reads one checks that it is a member.
    template <class E>
    requires std::is_enum_v<E>
    void Get(E& value) { value = E(Next<std::uint8_t>()); }
    template <class K, class V>
    void Get(std::pair<K, V>& entry) {
        Read(entry.first, entry.second);
    }
    template <class T>
    void Get(std::vector<T>& list) {
        list.clear();
        ForEachItem([&] { Get(list.emplace_back()); });
    }
    template <class K, class V, class C>
    void Get(std::map<K, V, C>& map) {
        ForEachItem([&] { map.insert(Next<std::pair<K, V>>()); });
    }

    template <class T>
    T Next() {
        T value{};
        Get(value);
        return value;
    }
    // Each item has a byte at least, so a made-up count ends with the bytes.
    void ForEachItem(const auto& read) {
        for (auto count = Next<std::uint64_t>(); count > 0 && fault == Fault::None; --count) read();
    }
    template <class T>
    T Fixed();
    ByteView Take(std::uint64_t count);
    Value NextValue(ValueKind);
    void SkipValue();
    void Nested(const auto& read);
    void Fail(Fault);

    ByteView rest;
    Fault fault = Fault::None;
    int depth = 0;
};

} // namespace engine::online
