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

const PatchScope everything;

bool RefusesUpdates(Described* object) {
    auto* controller = dynamic_cast<IExternalUpdateController*>(object);
    return controller && !controller->WantsExternalUpdates();
}

// Its keys say nothing about its fields.
bool HasOwnForm(Described& object) {
    return dynamic_cast<PropertyTree*>(&object) || dynamic_cast<ICustomJsonSerialization*>(&object);
}

} // namespace

void NodeUpdate::Update(Described& live, Described& fresh, const PatchScope& scope) {
    if (&live == &fresh || RefusesUpdates(&live)) return;
    if (&live.GetClass() == &fresh.GetClass()) {
        UpdateContents(ContentOf(live), ContentOf(fresh), HasOwnForm(live) ? everything : scope);
    }
    updated.emplace_back(&live);
}

void NodeUpdate::Tell() {
    for (const Ref<Described>& object : std::exchange(updated, {})) {
        if (auto notifier = As<IExternalUpdateNotifier>(object)) notifier->OnUpdatedExternally();
    }
}

void NodeUpdate::Update(Place live, Place fresh, const PatchScope& scope) {
    if (IsPointer(*live.type)) return UpdatePointer(live, fresh, scope);
    if (Described* object = ObjectAt(live)) return Update(*object, *ObjectAt(fresh), scope);
    if (live.type->GetKind() == Kind::Optional && live.Size() > 0 && fresh.Size() > 0) {
        return Update(live.Inside(), fresh.Inside(), scope);
    }
    UpdateContents(live, fresh, scope);
}

void NodeUpdate::UpdatePointer(Place live, Place fresh, const PatchScope& scope) {
    Described* old = live.type->Pointer().get(live.data);
    Described* read = fresh.type->Pointer().get(fresh.data);
    bool canStay =
        old && read && (RefusesUpdates(old) || (&old->GetClass() == &read->GetClass() && !HasOwnForm(*old)));
    if (canStay) return Update(*old, *read, scope);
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
    std::size_t common = std::min(live.Size(), fresh.Size());
    auto isBehind = [&](const PatchScope& inner) {
        return !inner.isRemoved && JsonUtility::ParseIndex(inner.key) >= live.Size();
    };
    if (auto resize = live.type->Container().resize) {
        resize(live.data, fresh.Size());
    } else if (std::ranges::any_of(scope.inner, isBehind)) {
        Log::Error(
            "Dynamic expansion of arrays is not supported through reflection. Array will not be updated!");
        return;
    }
    for (std::size_t i = 0; scope.isWhole && i < common; ++i) Update(live.Item(i), fresh.Item(i), everything);
    for (const PatchScope& inner : scope.inner) {
        std::size_t index = JsonUtility::ParseIndex(inner.key).value_or(common);
        if (index < common) Update(live.Item(index), fresh.Item(index), inner);
    }
    for (std::size_t i = common; i < fresh.Size(); ++i) CopyValue(live.Item(i), fresh.Item(i));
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

void NodeUpdate::UpdateEntry(Place live, Place fresh, const void* key, const PatchScope& scope) {
    const ContainerOperations& entries = live.type->Container();
    const Class* type = live.type->Element();
    Place read{type, entries.find(fresh.data, key)};
    if (!read) return entries.eraseKey(live.data, key);
    if (Place old{type, entries.find(live.data, key)}) return Update(old, read, scope);
    CopyValue({type, entries.insert(live.data, key)}, read);
}

} // namespace Nembrio::Config
