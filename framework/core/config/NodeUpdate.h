#pragma once

#include "engine/base/Handle.h"
#include "engine/reflect/Value.h"
#include "framework/core/config/PatchScope.h"

namespace Nembrio::Config {

// Brings objects that are in use up to date without replacing them. What a patch reaches is taken from an
// object that was freshly read from the patched tree, so both are as the next start would make them. One
// update serves for all patches of a run, as it knows the entries that earlier ones took out.
class NodeUpdate {
public:
    // An object that would have to change its class keeps its values.
    void Update(engine::Described& live, engine::Described& fresh, const PatchScope& scope);
    // Tells each updated object once, inner ones first.
    void Tell();

private:
    void Update(engine::Place live, engine::Place fresh, const PatchScope& scope);
    void UpdatePointer(engine::Place live, engine::Place fresh, const PatchScope& scope);
    void UpdateContents(engine::Place live, engine::Place fresh, const PatchScope& scope);
    void UpdateFields(engine::Place live, engine::Place fresh, const PatchScope& scope);
    void UpdateSequence(engine::Place live, engine::Place fresh, const PatchScope& scope);
    void UpdateByKey(engine::Place live, engine::Place fresh, const std::vector<const PatchScope*>& reach);
    void UpdateMap(engine::Place live, engine::Place fresh, const PatchScope& scope);
    void UpdateEntry(engine::Place live, engine::Place fresh, const void* key, const PatchScope& scope);

    // An entry that is out of its list. Services may go on using it until they start anew.
    struct Absent {
        const void* list;
        engine::Handle<engine::Described> entry;
    };

    std::vector<engine::Ref<engine::Described>> updated;
    std::vector<Absent> absent;
};

} // namespace Nembrio::Config
