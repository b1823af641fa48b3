#pragma once

#include "engine/online/wire/Protocol.h"
#include "engine/online/wire/Write.h"

namespace engine::online {

// Encodes fields one after the other. It keeps its memory, so one that is used again allocates nothing.
class WireWriter {
public:
    // Starts anew. The bytes last until the next use.
    template <class... F>
    ByteView Encode(const F&... fields) {
        out.bytes.clear();
        (Put(fields), ...);
        return out.bytes;
    }

    // Bytes that are encoded already.
    struct Encoded {
        ByteView bytes;
    };

private:
    void Put(std::monostate) {}
    void Put(bool value) { out.WriteBool(value); }
    void Put(std::uint8_t value) { out.bytes.push_back(value); }
    void Put(std::uint64_t);
    void Put(std::int32_t);
    void Put(float value) { out.Write(value); }
    void Put(Time time) { out.Write(std::int64_t(time.count())); }
    void Put(const std::string& text) { out.WriteText(text); }
    void Put(ByteView);
    void Put(const Bytes& bytes) { Put(ByteView(bytes)); }
    void Put(Encoded encoded) { out.WriteBytes(encoded.bytes); }
    void Put(const Vector2& v) { PutAll(v.x, v.y); }
    void Put(const Vector3& v) { PutAll(v.x, v.y, v.z); }
    void Put(const Quaternion& q) { PutAll(q.x, q.y, q.z, q.w); }
    void Put(const Value::Custom& record) { PutAll(record.code, record.bytes); }
    void Put(const Value&);
    void Put(const Write&);
    void Put(const RoomOptions&);
    void Put(const RoomPlayer&);
    void Put(const Room&);
    void Put(const char*) = delete; // would become a bool

    template <class E>
    requires std::is_enum_v<E>
    void Put(E value) { Put(std::uint8_t(value)); }
    template <class K, class V>
    void Put(const std::pair<K, V>& entry) {
        PutAll(entry.first, entry.second);
    }
    template <class T>
    void Put(const std::vector<T>& list) {
        PutItems(list);
    }
    template <class K, class V, class C>
    void Put(const std::map<K, V, C>& map) {
        PutItems(map);
    }
    void PutItems(const auto& items) {
        Put(std::uint64_t(items.size()));
        for (const auto& item : items) Put(item);
    }
    void PutAll(const auto&... fields) { (Put(fields), ...); }

    ByteWriter out;
};

// The bytes that a property counts against the limits: what it takes in memory, which may be 40 times what
// travels. 0 for none.
std::size_t PropertySize(const std::string& key, const Value&);
std::size_t PropertySize(const Properties&);

} // namespace engine::online
