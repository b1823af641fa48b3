/*
 * Carries values from a freshly read object into the live one, so that pointers to live objects
 * stay good. Update walks both sides in step, guided by a PatchScope, and branches by the kind of
 * each value: fields, lists and maps are entered, the rest is copied. A pointer keeps its object
 * where CanStay allows it. Updated objects gather in `updated` until Tell notifies them, so Tell
 * belongs after the updates. List entries that were taken out are remembered in `absent`, for a
 * later patch that puts them back.
 */
#include "framework/core/config/NodeUpdate.h"

#include "framework/core/config/ExternalUpdates.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/ICustomJsonSerialization.h"
#include "framework/core/serialization/Json.h"
#include "framework/core/serialization/JsonDeserializer.h"
#include "framework/core/serialization/JsonUtility.h"
#include "framework/core/serialization/StoredValues.h"

namespace Nembrio::Config {

using namespace engine;

namespace {

using namespace Serialization;
using engine::Kind;
using engine::Place;

// Needs to outlive the calls, as the lists from ReachIntoList point to it.
const PatchScope everything;

bool RefusesUpdates(Described* object) {
    auto* controller = dynamic_cast<IExternalUpdateController*>(object);
    return controller && !controller->WantsExternalUpdates();
}

// Its keys say nothing about its fields.
bool HasOwnForm(Described& object) {
    return dynamic_cast<PropertyTree*>(&object) || dynamic_cast<ICustomJsonSerialization*>(&object);
}

// Whether the old object can take the values of the one that was read.
bool CanStay(Described* old, Described* read) {
    return old && read &&
           (RefusesUpdates(old) || (&old->GetClass() == &read->GetClass() && !HasOwnForm(*old)));
}

Described* EntryAt(Place list, std::size_t index) {
    return list.type->Element()->Pointer().get(list.Item(index).data);
}

// Goes by the entries themselves, not by the declared type; a single keyed one is enough.
bool HoldsKeyedEntries(Place list) {
    if (!IsPointer(*list.type->Element())) return false;
    for (std::size_t i = 0; i < list.Size(); ++i) {
        if (dynamic_cast<IKeyedEntry*>(EntryAt(list, i))) return true;
    }
    return false;
}

// None and entries without a key share the empty key.
std::string KeyOf(Described* entry) {
    auto* keyed = dynamic_cast<IKeyedEntry*>(entry);
    return keyed ? keyed->EntryKey() : "";
}

// What may change at each place; none where nothing does. Objects leave out entries that are none, and then
// the indices in the patch are not their places.
std::vector<const PatchScope*> ReachIntoList(const PatchScope& scope, std::size_t before, std::size_t after) {
    const std::vector<const PatchScope*> all(after, &everything);
    // Indices in the patch count the items of the tree. If the tree had 3 items but the list has
    // 2, index 2 may mean another place, so all places are updated.
    if (scope.isWhole || scope.countBefore != before || scope.countAfter != after) return all;
    std::vector<const PatchScope*> reach(after, nullptr);
    for (const PatchScope& inner : scope.inner) {
        // A key that is no index becomes `after`, which is out of range.
        std::size_t index = JsonUtility::ParseIndex(inner.key).value_or(after);
        if (index < after)
            reach[index] = &inner;
        else if (!inner.isRemoved)
            return all;
    }
    return reach;
}

} // namespace

void NodeUpdate::Update(Described& live, Described& fresh, const PatchScope& scope) {
    if (&live == &fresh || RefusesUpdates(&live)) return;
    if (&live.GetClass() == &fresh.GetClass()) {
        UpdateContents(ContentOf(live), ContentOf(fresh), HasOwnForm(live) ? everything : scope);
    }
    // Comes after the contents, which puts inner objects ahead of the one that holds them.
    updated.emplace_back(&live);
}

void NodeUpdate::Tell() {
    // The list is emptied before the first call, so a listener that starts another update doesn't
    // change the one being walked. The references keep the objects alive meanwhile.
    for (const Ref<Described>& object : std::exchange(updated, {})) {
        if (auto notifier = As<IExternalUpdateNotifier>(object)) notifier->OnUpdatedExternally();
    }
}

void NodeUpdate::Update(Place live, Place fresh, const PatchScope& scope) {
    if (IsPointer(*live.type)) return UpdatePointer(live, fresh, scope);
    if (Described* object = ObjectAt(live)) return Update(*object, *ObjectAt(fresh), scope);
    // Only if both sides hold a value can the inner one be updated where it is.
    if (live.type->GetKind() == Kind::Optional && live.Size() > 0 && fresh.Size() > 0) {
        return Update(live.Inside(), fresh.Inside(), scope);
    }
    UpdateContents(live, fresh, scope);
}

void NodeUpdate::UpdatePointer(Place live, Place fresh, const PatchScope& scope) {
    Described* old = live.type->Pointer().get(live.data);
    Described* read = fresh.type->Pointer().get(fresh.data);
    if (CanStay(old, read)) return Update(*old, *read, scope);
    CopyValue(live, fresh);
}

void NodeUpdate::UpdateContents(Place live, Place fresh, const PatchScope& scope) {
    Kind kind = live.type->GetKind();
    if (IsStructure(*live.type)) return UpdateFields(live, fresh, scope);
    if (kind == Kind::List || kind == Kind::Array) return UpdateSequence(live, fresh, scope);
    if (kind == Kind::Map) return UpdateMap(live, fresh, scope);
    CopyValue(live, fresh);
}

void NodeUpdate::UpdateFields(Place live, Place fresh, const PatchScope& scope) {
    auto update = [&](const Field& field, const PatchScope& reach) {
        Update({field.type, field.At(live.data)}, {field.type, field.At(fresh.data)}, reach);
    };
    for (const Field& field : live.type->Fields()) {
        if (scope.isWhole && JsonUtility::IsSerializable(field)) update(field, everything);
    }
    // A removed key still updates its field, which has its default in the fresh object. Without a
    // field there is nothing to do, and no error.
    for (const PatchScope& inner : scope.inner) {
        if (const Field* field = JsonUtility::GetFieldForKey(*live.type, inner.key)) {
            update(*field, inner);
        } else if (!inner.isRemoved && inner.key != Json::EncodedTypeKey) {
            Log::ErrorFormat("Could not find field `{0}` for object of type <{1}>", inner.key,
                             live.type->Name());
        }
    }
}

void NodeUpdate::UpdateSequence(Place live, Place fresh, const PatchScope& scope) {
    auto resize = live.type->Container().resize;
    auto isBehind = [&](const PatchScope& inner) {
        // A key that is no index parses to none, which compares as less than any number and so
        // isn't behind.
        return !inner.isRemoved && JsonUtility::ParseIndex(inner.key) >= live.Size();
    };
    // One index too far stops the whole array: with 3 places, the key "3" leaves all of them as
    // they are.
    if (!resize && std::ranges::any_of(scope.inner, isBehind)) {
        Log::Error(
            "Dynamic expansion of arrays is not supported through reflection. Array will not be updated!");
        return;
    }
    // Has to happen before the resize, since it compares the patch with the old size.
    std::vector<const PatchScope*> reach = ReachIntoList(scope, live.Size(), fresh.Size());
    if (HoldsKeyedEntries(live) || HoldsKeyedEntries(fresh)) return UpdateByKey(live, fresh, reach);

    std::size_t common = std::min(live.Size(), fresh.Size());
    if (resize) resize(live.data, fresh.Size());
    for (std::size_t i = 0; i < common; ++i) {
        if (reach[i]) Update(live.Item(i), fresh.Item(i), *reach[i]);
    }
    // With 2 live and 4 fresh entries, places 0 and 1 are updated where the patch reaches them,
    // and 2 and 3 are new and copied.
    for (std::size_t i = common; i < fresh.Size(); ++i) CopyValue(live.Item(i), fresh.Item(i));
}

// Example: live A, B and fresh B. B is found at index 1, moves to place 0 and stays the same
// object; A goes to `absent`. When a later patch brings A back, it is found there.
void NodeUpdate::UpdateByKey(Place live, Place fresh, const std::vector<const PatchScope*>& reach) {
    // Holds references, as the resize and the new pointers may drop the list's own.
    std::vector<Ref<Described>> known; // at their places, and then those that are out of the list
    for (std::size_t i = 0; i < live.Size(); ++i) known.emplace_back(EntryAt(live, i));
    for (const Absent& each : absent) {
        if (each.list == live.data) known.emplace_back(each.entry.Get());
    }
    // The absent ones of this list are now in `known`; those still unused are added again at the
    // end. Handles whose object is gone are dropped for all lists.
    std::erase_if(absent, [&](const Absent& each) { return each.list == live.data || !each.entry; });

    live.type->Container().resize(live.data, fresh.Size());
    for (std::size_t i = 0; i < fresh.Size(); ++i) {
        Described* read = EntryAt(fresh, i);
        auto same = std::ranges::find_if(known, [&, key = KeyOf(read)](const Ref<Described>& old) {
            return CanStay(old.Get(), read) && KeyOf(old.Get()) == key;
        });
        // The patch speaks of places, so its scope for place i doesn't fit an entry that came from
        // elsewhere; that one is updated in full.
        const bool hasMoved = std::size_t(same - known.begin()) != i;
        // A match is taken out of `known`, so two entries with the same key never share an object.
        // Without a match the fresh object itself moves in, and Update returns at once for it.
        Ref<Described> entry = same == known.end() ? Ref<Described>(read) : std::exchange(*same, nullptr);
        live.type->Element()->Pointer().set(live.Item(i).data, entry.Get());
        if (const PatchScope* scope = hasMoved ? &everything : reach[i]; scope && entry)
            Update(*entry, *read, *scope);
    }
    for (const Ref<Described>& left : known) {
        if (left) absent.push_back({live.data, left});
    }
}

void NodeUpdate::UpdateMap(Place live, Place fresh, const PatchScope& scope) {
    const Class& keyType = *live.type->Key();
    if (!IsSimple(keyType)) {
        Log::ErrorFormat(
            "Can't update contents in dictionary of type <{0}>. The key needs to be a string, enum, or a "
            "primitive",
            live.type->Name());
        return;
    }
    if (scope.isWhole) {
        const ContainerOperations& entries = live.type->Container();
        // Keys are collected first, because erasing during the visit would disturb it.
        std::vector<engine::Value> gone;
        entries.visit(live.data, [&](const void* key, void*) {
            if (!entries.find(fresh.data, key)) gone.emplace_back(keyType, key);
        });
        for (const engine::Value& key : gone) entries.eraseKey(live.data, key.Data());
        entries.visit(fresh.data, [&](const void* key, void*) { UpdateEntry(live, fresh, key, everything); });
    }
    for (const PatchScope& inner : scope.inner) {
        engine::Value key(keyType); // a text that is no key stood for the default when it was read, too
        JsonDeserializer::TryParseValueType(key.AsPlace(), inner.key);
        UpdateEntry(live, fresh, key.Data(), inner);
    }
}

// The fresh map decides: a key that it lacks is erased, one that both have is updated in place,
// and one that is only there is inserted and then filled.
void NodeUpdate::UpdateEntry(Place live, Place fresh, const void* key, const PatchScope& scope) {
    const ContainerOperations& entries = live.type->Container();
    const Class* type = live.type->Element();
    Place read{type, entries.find(fresh.data, key)};
    if (!read) return entries.eraseKey(live.data, key);
    if (Place old{type, entries.find(live.data, key)}) return Update(old, read, scope);
    CopyValue({type, entries.insert(live.data, key)}, read);
}

} // namespace Nembrio::Config
