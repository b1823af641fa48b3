#pragma once

#include "framework/core/serialization/BinaryFormat.h"

namespace Nembrio::Serialization::Binary {

// All values of an object and of what it holds, as they were at one moment. It keeps no object, so any thread
// may turn it into bytes later.
class Snapshot {
public:
    // Throws std::runtime_error when the objects nest deeper than can be read back.
    explicit Snapshot(engine::Described& root);
    Snapshot(const Snapshot&) = default;
    Snapshot(Snapshot&&) = default;
    ~Snapshot();

    engine::Bytes Encode() const;

private:
    class Walk;
    struct Room;

    struct Element {
        Code code;
        bool isDeclared = true;            // of the class that its place declares
        std::int32_t id = 0;               // 0 for null and simple values
        std::int32_t count = 0;            // of members, items or pairs; bytes of a simple value
        const std::string* name = nullptr; // none for items
        const engine::Class* type = nullptr;
    };

    std::vector<Element> elements;        // in the order of the stream
    engine::ByteWriter simpleValues;      // one after the other
    std::vector<bool> isShared = {false}; // by id
};

} // namespace Nembrio::Serialization::Binary
