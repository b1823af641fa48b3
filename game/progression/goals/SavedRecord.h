#pragma once

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"

namespace Lotmark {

// The list or record of this key in the local save, to be changed in place. Never none, whatever the save
// holds.
template <class T>
engine::Ref<T> SavedRecord(std::string_view key, const engine::Ref<T>& fresh = engine::Make<T>()) {
    auto saved =
        Core::Data()->GetProperty<engine::Ref<T>>(key, fresh, Core::Data()->DefaultLocalContainerKey());
    if (!saved) return fresh;
    if (!saved->Value()) saved->SetValue(fresh);
    return saved->Value();
}

} // namespace Lotmark
