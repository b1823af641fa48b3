#pragma once

#include "framework/core/serialization/BinaryFormat.h"

#include <unordered_map>

namespace Nembrio::Serialization::Binary {

// Reads one stream back into objects, and trusts nothing in it.
class Reader {
public:
    // Throws DeserializationException.
    static engine::Ref<engine::Described> Read(engine::ByteView stream, const engine::Class& rootClass);

private:
    struct Header {
        Code code; // without id
        std::string_view name;
        const engine::Class* type; // none when the stream names no class that is known
        std::optional<std::int32_t> id;
    };

    // What references may name.
    struct Shared {
        engine::Ref<engine::Described> object;
        std::optional<std::size_t> size; // bytes that it stands for; none while it is being read
    };

    explicit Reader(engine::ByteView stream);

    std::vector<std::string> ReadTable();
    std::size_t ReadCount();
    std::size_t ReadIndex(std::size_t tableSize);
    const engine::Class* ReadClass();
    Header ReadHeader();

    void ReadElement(Header header, engine::Place place);
    void ReadItem(const engine::Class* itemClass, engine::Place place);
    void Drop(const Header& header, const engine::Class* declared);
    engine::Ref<engine::Described> ReadNew(const Header& header, const engine::Class& type);
    Shared& FindShared(const Header& header);
    void Put(engine::Described& object, std::optional<std::size_t> size, engine::Place place);

    void ReadContent(const Header& header, engine::Place value, engine::Described* object);
    void ReadMembers(engine::Place value);
    void ReadSequence(engine::Place sequence);
    void ReadMap(engine::Place map);

    engine::ByteReader in;
    std::vector<std::string> names;
    std::vector<const engine::Class*> classes;
    std::unordered_map<std::int32_t, Shared> shared; // by id
    std::size_t copied = 0;                          // bytes that copies of shared values stand for
    std::size_t mostCopied;
    int depth = 0;
};

} // namespace Nembrio::Serialization::Binary
