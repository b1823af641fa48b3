/*
 * Rebuilds a graph of objects from a stream. The constructor reads the two tables, then Read takes
 * the root's header and content, and members and items follow recursively. ReadElement decides
 * whether an element fills its place, becomes an object or is dropped; even dropped content is
 * read through, since no length is stored to skip by. Objects with an id are kept for later
 * references, and counts, depth and copying have limits.
 */
#include "framework/core/serialization/BinaryReader.h"

#include "engine/base/Format.h"
#include "engine/reflect/Generic.h"
#include "engine/scene/Component.h"
#include "framework/core/serialization/Attributes.h"
#include "framework/core/serialization/DeserializationException.h"
#include "framework/core/serialization/IDeserializationCallback.h"
#include "framework/core/serialization/StoredValues.h"
#include "framework/core/services/CoreService.h"

namespace Nembrio::Serialization::Binary {

using namespace engine;

namespace {

using engine::Place;

template <class... A>
[[noreturn]] void Fail(std::string_view pattern, const A&... arguments) {
    throw DeserializationException(Format(pattern, arguments...));
}

[[noreturn]] void FailOnMember(std::string_view name) {
    Fail("Unable to resolve type of member '{0}'. It is possible that it was removed. Removing members will "
         "break backwards compatibility with old data.",
         name);
}

// Lets a removed member that was stored without a class still be read past. Null means that nobody
// declared it retired, and Drop then fails.
const Class* RetiredType(const Class& owner, std::string_view name) {
    for (const Class* type : owner.Ancestors()) {
        for (const RetiredField* field : type->GetAttributes().All<RetiredField>()) {
            if (field->name == name) return &DeclaredClass(*field->type);
        }
    }
    return nullptr;
}

// Fills the optionals on the way.
Place Filled(Place place) {
    if (place.type->GetKind() != engine::Kind::Optional) return place;
    // An optional has no key, hence the null; the recursion fills an optional inside an optional.
    return Filled({place.type->Element(), place.type->Container().insert(place.data, nullptr)});
}

} // namespace

// Values that refer to one another could otherwise double with each level.
Reader::Reader(ByteView stream) : in(stream), mostCopied(100 * stream.size()) {
    // The stream holds names first, then classes. A stream of 200 bytes sets the copy limit to
    // 20000.
    names = ReadTable();
    for (const std::string& name : ReadTable()) classes.push_back(FindStoredClass(name));
}

Ref<Described> Reader::Read(ByteView stream, const Class& rootClass) try {
    Reader reader(stream);
    Header header = reader.ReadHeader();
    // The root has no declaring field to supply a class, so it must name one that is still known.
    if (!header.type) FailOnMember(header.name);
    const Class* type = Fit(*header.type, rootClass);
    if (!type) Fail("The data holds a {0} and not a {1}", header.type->Name(), rootClass.Name());
    return reader.ReadNew(header, *type);
} catch (const std::exception& error) {
    // The try block spans the whole function, tables included, so std::logic_error from CodeOf
    // also leaves as a DeserializationException.
    throw DeserializationException(error.what());
}

std::vector<std::string> Reader::ReadTable() {
    std::vector<std::string> table(ReadCount());
    for (std::string& text : table) {
        if (in.ReadBool()) text = in.ReadText();
    }
    return table;
}

std::size_t Reader::ReadCount() {
    std::int32_t count = ReadCompact(in);
    // Whatever is counted takes at least one byte, so a larger count is wrong. This is checked
    // before a table of that size is allocated.
    if (count < 0 || std::size_t(count) > in.Remaining()) Fail("A count of {0} is more than is left", count);
    return count;
}

std::size_t Reader::ReadIndex(std::size_t tableSize) {
    std::int32_t index = ReadCompact(in);
    if (index < 0 || std::size_t(index) >= tableSize) Fail("A table has no entry {0}", index);
    return index;
}

const Class* Reader::ReadClass() {
    return classes[ReadIndex(classes.size())];
}

Reader::Header Reader::ReadHeader() {
    auto code = Code(in.Read<std::uint8_t>());
    // Braces evaluate from left to right, which keeps the stored order: name index, then class
    // index.
    Header header{WithoutId(code), names[ReadIndex(names.size())], ReadClass(), std::nullopt};
    // ComplexWithId became Complex and so differs, which means an id follows. Reference has no
    // such pair but has an id too.
    if (code != header.code || code == Code::Reference) header.id = ReadCompact(in);
    return header;
}

void Reader::ReadElement(Header header, Place place) {
    if (header.code == Code::Null) return; // the default stays
    const Class& declared = DeclaredClass(*place.type);
    if (header.code == Code::Reference) {
        Shared& found = FindShared(header);
        const Class& type = found.object->GetClass();
        // The object was read earlier, so if it doesn't fit, the place is left alone and nothing
        // has to be skipped.
        if (&FitOrDeclared(type, declared) == &type) Put(*found.object, found.size, place);
        return;
    }
    // A class that doesn't fit gives way to the declared one, except for simple values: eight
    // bytes read as four would leave four to be taken for the next header.
    const Class& type = header.type ? FitOrDeclared(*header.type, declared) : declared;
    // Only its own class tells how long a simple value is.
    if (header.code == Code::Simple && header.type && !Fit(*header.type, declared))
        return Drop(header, nullptr);
    // Filled only now, so that a null or dropped value leaves an optional as it was.
    place = Filled(place);
    if (IsPointer(*place.type)) {
        place.type->Pointer().set(place.data, ReadNew(header, type).Get());
    } else if (header.id) {
        // The place holds its value directly, but later references need an object to find, so one
        // is made and then copied in.
        Ref<Described> object = ReadNew(header, declared);
        Put(*object, shared.at(*header.id).size, place);
    } else {
        ResetToDefault(place);
        ReadContent(header, place, ObjectAt(place));
    }
}

void Reader::ReadItem(const Class* itemClass, Place place) {
    Header header = ReadHeader();
    // The item class stored with the collection counts, which may differ from the one declared
    // now.
    if (!header.type) header.type = itemClass;
    ReadElement(header, place);
}

// Other members may still refer to what is dropped here.
void Reader::Drop(const Header& header, const Class* declared) {
    // These two end with their header.
    if (header.code == Code::Null || header.code == Code::Reference) return;
    if (!header.type && !declared) FailOnMember(header.name);
    ReadNew(header, header.type ? *header.type : *declared);
}

Ref<Described> Reader::ReadNew(const Header& header, const Class& type) {
    if (type.IsAbstract()) FailOnMember(header.name);
    // These do things as soon as they exist, and no save holds them.
    if (type.DerivesFrom<Component>() || type.DerivesFrom<CoreService>() ||
        type.DerivesFrom<AsyncCoreService>())
        Fail("A {0} can't come from stored data", type.Name());
    Ref<Described> object = CreateInstance(type);
    // Registered before its content is read, so that a reference from inside finds it. The size
    // stays empty until the content is complete.
    if (header.id && !shared.try_emplace(*header.id, Shared{object, std::nullopt}).second) {
        Fail("Two objects have the id {0}", *header.id);
    }
    // Copies made inside count too: 40 bytes of content that copy an object of 100 give a size of
    // 140.
    std::size_t before = in.Position() + copied;
    ReadContent(header, ContentOf(*object), object.Get());
    if (header.id) shared.at(*header.id).size = in.Position() + copied - before;
    return object;
}

Reader::Shared& Reader::FindShared(const Header& header) {
    auto found = shared.find(*header.id);
    if (found == shared.end()) Fail("No object has the id {0}", *header.id);
    return found->second;
}

// A reference shares the object, any other place gets a copy.
void Reader::Put(Described& object, std::optional<std::size_t> size, Place place) {
    place = Filled(place);
    if (IsPointer(*place.type)) {
        place.type->Pointer().set(place.data, &object);
        return;
    }
    // No size means the object is still being read; a copy of it would be incomplete.
    if (!size || &object.GetClass() != place.type)
        Fail("A {0} can't be copied here", object.GetClass().Name());
    // With a limit of 20000, an object of size 300 can be copied 66 times (19800); the next copy
    // fails.
    if ((copied += *size) > mostCopied) Fail("The data unfolds to more than it can hold");
    CopyValue(place, ContentOf(object));
}

void Reader::ReadContent(const Header& header, Place value, Described* object) {
    const Class& type = *value.type;
    if (IsPointer(type) || type.GetKind() == engine::Kind::Optional || header.code != CodeOf(type)) {
        Fail("The member '{0}' is not stored as a {1}", header.name, type.Name());
    }
    if (++depth > MaxDepth) Fail("The data is nested too deep");
    if (header.code == Code::Simple) {
        // A false flag has no value after it, and the default stays.
        if (in.ReadBool()) ReadSimple(in, value);
    } else if (header.code == Code::Complex) {
        ReadMembers(value);
    } else if (header.code == Code::Dictionary) {
        ReadMap(value);
    } else {
        ReadSequence(value);
    }
    --depth;
    // Called after the content, so inner objects hear of it before the outer one. In a cycle, an
    // object may still see another that is unfinished.
    if (auto* callback = dynamic_cast<IDeserializationCallback*>(object)) callback->OnDeserialization();
}

void Reader::ReadMembers(Place value) {
    for (std::size_t count = ReadCount(); count > 0; --count) {
        Header header = ReadHeader();
        // Members are found by name, so their order may change, and those missing from the data
        // keep their defaults.
        if (Place field = value.Member(header.name)) {
            ReadElement(header, field);
        } else {
            Drop(header, RetiredType(*value.type, header.name));
        }
    }
}

void Reader::ReadSequence(Place sequence) {
    const Class* itemClass = ReadClass();
    if (sequence.type->GetKind() == engine::Kind::List) {
        // Lists may have stored members of their own before the items; arrays have their first
        // index there instead.
        ReadMembers(sequence);
    } else if (ReadCompact(in) != 0) {
        Fail("An array doesn't begin at 0");
    }
    for (std::size_t i = 0, count = ReadCount(); i < count; ++i) {
        if (Place item = sequence.Item(i, true)) {
            ReadItem(itemClass, item);
        } else {
            Drop(ReadHeader(), itemClass); // the array has become shorter
        }
    }
}

void Reader::ReadMap(Place map) {
    const Class* keyClass = ReadClass();
    const Class* valueClass = ReadClass();
    ReadMembers(map);
    const ContainerOperations& entries = map.type->Container();
    for (std::size_t count = ReadCount(); count > 0; --count) {
        engine::Value key(*map.type->Key());
        ReadItem(keyClass, key.AsPlace());
        // A repeated key is an error and doesn't overwrite the earlier entry.
        if (entries.find(map.data, key.Data())) Fail("The key '{0}' is in the map already", key.ToText());
        // The entry is made first and its value read straight into it.
        ReadItem(valueClass, {map.type->Element(), entries.insert(map.data, key.Data())});
    }
}

} // namespace Nembrio::Serialization::Binary
