#pragma once

#include "engine/base/Guarded.h"
#include "framework/core/services/IDataService.h"

namespace Nembrio::Data {

using Action = engine::Delegate<void()>;
using SaveCallback = engine::Delegate<void(bool succeeded, const std::string& error)>;
using EmptinessCallback = engine::Delegate<void(bool succeeded, bool isEmpty)>;

Callback WithKey(const std::string& key, KeyCallback callback);

// Does step 0, step 1 and so on, each when the one before has succeeded. Answers whether all did.
void InTurn(std::size_t count, std::function<void(std::size_t index, Callback done)> step, Callback callback);

// Starts all steps now. Answers after the last of them whether all succeeded.
void AllAtOnce(std::size_t count, const std::function<void(std::size_t index, Callback done)>& step,
               Callback callback);

} // namespace Nembrio::Data
