/*
 * Flattens an object and all that it holds into a list of elements, and later encodes that list as
 * a stream. Walk goes depth first and puts each container or structure before its contents; simple
 * values go as bytes into one buffer beside the list. An object met again, or a plain structure
 * equal to an earlier one, becomes a reference to the first one's id. Encode needs only the
 * snapshot and the class descriptions, no longer the objects. Buffers pass from one snapshot to
 * the next through Room, under its lock.
 */
#include "framework/core/serialization/BinarySnapshot.h"

#include "engine/reflect/Generic.h"
#include "framework/core/serialization/StoredValues.h"

#include <memory_resource>
#include <mutex>

namespace Nembrio::Serialization::Binary {

using namespace engine;

namespace {

using engine::Place;

// Elements keep a pointer to their name, so this one has to outlive every snapshot.
const std::string rootName = "Root";

// Nothing but numbers and the like, as in a vector. Equal ones are stored once.
bool IsPlainStructure(const Class& type) {
    // Strings are ruled out because SameValue compares raw memory, which for a string is not its
    // text. A structure of two floats is plain; with a string, a pointer or a list in it, at
    // whatever depth, it is not.
    return IsStructure(type) && !type.IsObject() &&
           std::ranges::all_of(type.Fields(), [](const Field& field) {
               const Class& inner = *field.type;
               return IsSimple(inner) ? &inner != &ClassOf<std::string>() : IsPlainStructure(inner);
           });
}

// Equal only bit for bit, so that -0 doesn't come back as 0.
struct SameValue {
    // As a hash and as an equality for the same map: values with equal bits must hash alike.
    std::size_t operator()(Place value) const { return HashValue(*value.type, value.data); }
    bool operator()(Place a, Place b) const {
        if (a.type != b.type) return false;
        if (IsSimple(*a.type)) return std::memcmp(a.data, b.data, a.type->Values().size) == 0;
        // Field by field and not as one block, since the padding between fields may differ in
        // equal values.
        return std::ranges::all_of(a.type->Fields(), [&](const Field& field) {
            return (*this)({field.type, field.At(a.data)}, {field.type, field.At(b.data)});
        });
    }
};

// Numbers the texts of names or classes in the order of their first use. None is the empty text.
template <class T>
class Table {
public:
    // Looks up by address first, so the text of a source is built once. The number then comes from
    // byText, so that two sources with the same text share it. If the root's class is the first
    // source and gets 0, the first element of a declared class passes none and gets 1 for the
    // empty text.
    std::int32_t IndexOf(const T* source) {
        auto [known, isNew] = bySource.try_emplace(source);
        if (!isNew) return known->second;
        std::string text = source ? TextOf(*source) : "";
        byText.Add(text, std::int32_t(byText.Size()));
        return known->second = byText.At(text);
    }

    // The numbers themselves are not written: an entry's position is its number, so the order of
    // byText must stay that of first use.
    void Write(ByteWriter& out) const {
        WriteCompact(out, std::int32_t(byText.Size()));
        for (const auto& [text, index] : byText) {
            out.WriteBool(!text.empty());
            if (!text.empty()) out.WriteText(text);
        }
    }

private:
    static std::string TextOf(const std::string& name) { return name; }
    static std::string TextOf(const Class& type) { return type.StoredName(); }

    std::unordered_map<const T*, std::int32_t> bySource;
    OrderedMap<std::string, std::int32_t> byText;
};

} // namespace

// Fills a snapshot, and remembers for that long what it has met.
class Snapshot::Walk {
public:
    explicit Walk(Snapshot& snapshot) : snapshot(snapshot) {}

    // Objects are known by address, not by value. The root comes with no declared class, so its
    // class is always written out. Simple content gets no id and is written again at each place
    // that points to it.
    void TakeObject(const std::string* name, Described& object, const Class* declared) {
        Place content = ContentOf(object);
        Element element{.code = CodeOf(*content.type), .isDeclared = content.type == declared, .name = name};
        TakeContent(element, content, element.code == Code::Simple ? nullptr : &objectIds[&object]);
    }

private:
    void Take(const std::string* name, Place value) {
        const Class& type = *value.type;
        if (IsPointer(type)) {
            if (Described* object = type.Pointer().get(value.data))
                return TakeObject(name, *object, type.Element());
        } else if (type.GetKind() == engine::Kind::Optional) {
            // An optional leaves no trace of its own: its value is taken under the same name, and
            // an empty one ends as Null below, like a null pointer.
            if (value.Size() > 0) return Take(name, value.Inside());
        } else {
            // The key points into the live object and is no copy, so nothing may change the
            // objects during the walk.
            return TakeContent({.code = CodeOf(type), .name = name}, value,
                               IsPlainStructure(type) ? &plainIds[value] : nullptr);
        }
        snapshot.elements.push_back({.code = Code::Null, .name = name});
    }

    // What may come again has a place for its id, with 0 in it at first.
    void TakeContent(Element element, Place value, std::int32_t* knownId) {
        element.type = value.type;
        if (element.code == Code::Simple) return TakeSimple(element, value);
        // Example: the first structure {1, 2} gets id 5. An equal one finds the 5, marks it as
        // shared and adds just a reference to it.
        if (knownId && *knownId) {
            snapshot.isShared[*knownId] = true;
            return snapshot.elements.push_back(
                {.code = Code::Reference, .id = *knownId, .name = element.name});
        }
        // Simple values and references have returned already and don't count. With a MaxDepth of
        // 4, three levels pass and the fourth throws.
        if (++depth >= MaxDepth) throw std::runtime_error("Objects are nested too deep to be saved");
        // Ids begin at 1, because isShared starts with one entry. That entry stays false and
        // answers for the elements without an id.
        element.id = std::int32_t(snapshot.isShared.size());
        snapshot.isShared.push_back(false);
        // Has to be set before the contents are taken: an object that leads back to itself then
        // becomes a reference instead of endless recursion.
        if (knownId) *knownId = element.id;
        // Must match what TakeInside adds: one element for each stored field or item, but two for
        // each pair of a map.
        element.count = std::int32_t(element.code == Code::Complex
                                         ? std::ranges::count(value.type->Fields(), true, &Field::isStored)
                                         : value.Size());
        snapshot.elements.push_back(element);
        TakeInside(element.code, value);
        --depth;
    }

    void TakeSimple(Element element, Place value) {
        std::size_t before = snapshot.simpleValues.bytes.size();
        WriteSimple(snapshot.simpleValues, value);
        element.count = std::int32_t(snapshot.simpleValues.bytes.size() - before);
        snapshot.elements.push_back(element);
    }

    void TakeInside(Code code, Place value) {
        const Class& type = *value.type;
        if (code == Code::Complex) {
            for (const Field& field : type.Fields()) {
                if (field.isStored) Take(&field.name, {field.type, field.At(value.data)});
            }
        } else if (code == Code::Dictionary) {
            type.Container().visit(value.data, [&](const void* key, void* entry) {
                Take(nullptr, {type.Key(), const_cast<void*>(key)});
                Take(nullptr, {type.Element(), entry});
            });
        } else {
            for (std::size_t i = 0, count = value.Size(); i < count; ++i) Take(nullptr, value.Item(i));
        }
    }

    Snapshot& snapshot;
    // Releases all nodes at once when the walk ends. Declared before objectIds, which must be
    // destroyed first.
    std::pmr::monotonic_buffer_resource memory;
    std::pmr::unordered_map<const Described*, std::int32_t> objectIds{&memory};
    std::unordered_map<Place, std::int32_t, SameValue, SameValue> plainIds;
    int depth = 0;
};

// The memory of the largest snapshot so far, for the next one: new memory costs a frame more than filling it.
struct Snapshot::Room {
    std::mutex lock;
    std::vector<Element> elements;
    Bytes simpleValues;

    // Never destroyed, so a snapshot that ends late during exit still finds it.
    static Room& Spare() {
        static Room& spare = *new Room;
        return spare;
    }
};

// The lock is held for the swap alone, not for the walk. A second snapshot taken meanwhile finds
// the room empty and allocates its own memory.
Snapshot::Snapshot(Described& root) {
    {
        Room& spare = Room::Spare();
        std::lock_guard guard(spare.lock);
        elements.swap(spare.elements);
        simpleValues.bytes.swap(spare.simpleValues);
    }
    Walk(*this).TakeObject(&rootName, root, nullptr);
}

Snapshot::~Snapshot() {
    // Clearing keeps the capacity. The larger buffer stays in the room, and the smaller one is
    // freed with this snapshot, after the lock is released.
    elements.clear();
    simpleValues.bytes.clear();
    Room& spare = Room::Spare();
    std::lock_guard guard(spare.lock);
    if (elements.capacity() > spare.elements.capacity()) elements.swap(spare.elements);
    if (simpleValues.bytes.capacity() > spare.simpleValues.capacity())
        simpleValues.bytes.swap(spare.simpleValues);
}

Bytes Snapshot::Encode() const {
    Table<std::string> names;
    Table<Class> classes;
    // The tables stand first in the stream but are complete only after the last element, so the
    // body is built apart.
    ByteWriter body;
    ByteReader values(simpleValues.bytes);
    for (const Element& element : elements) {
        // Known only after the whole walk, since a later element may refer to an earlier one. An
        // id that nothing refers to is left out.
        bool hasId = isShared[element.id];
        body.Write(std::uint8_t(hasId ? WithId(element.code) : element.code));
        WriteCompact(body, names.IndexOf(element.name));
        WriteCompact(body, classes.IndexOf(element.isDeclared ? nullptr : element.type));
        if (hasId) WriteCompact(body, element.id);

        switch (element.code) {
        case Code::Simple:
            body.WriteBool(true);
            // Takes the next bytes of the buffer, which works because the elements come in the
            // order in which TakeSimple wrote them.
            body.WriteBytes(values.ReadBytes(element.count));
            break;
        case Code::Dictionary:
            // A map of 3 pairs writes the class of its keys, that of its values, 0 and 3. A list
            // starts one step later, and a structure writes just its count.
            WriteCompact(body, classes.IndexOf(&DeclaredClass(*element.type->Key())));
            [[fallthrough]];
        case Code::Collection:
        case Code::Array:
            WriteCompact(body, classes.IndexOf(&DeclaredClass(*element.type->Element())));
            WriteCompact(body, 0); // containers have no members, and arrays begin at 0
            [[fallthrough]];
        case Code::Complex: WriteCompact(body, element.count); break;
        default: break;
        }
    }
    ByteWriter stream;
    names.Write(stream);
    classes.Write(stream);
    stream.WriteBytes(body.bytes);
    return std::move(stream.bytes);
}

} // namespace Nembrio::Serialization::Binary
