/*
 * Gives typed access to values of the data service, so that callers need not repeat a key or type.
 * The two settings come from GetProperty with false as their default, the rest from
 * GetTemporaryProperty. No reference is kept here: each call asks Core::Data() again.
 */
#include "game/common/properties/SharedProperties.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "game/common/config/MiscConfigNode.h"

namespace Lotmark::SharedProperties {

using namespace engine;
using Nembrio::SmartProperty;

Ref<SmartProperty<bool>> UsesMph() {
    return Core::Data()->GetProperty<bool>(MiscConfigNode::mphPropertyKey, false);
}

Ref<SmartProperty<bool>> InvertCamera() {
    return Core::Data()->GetProperty<bool>("invertCamera", false);
}

Ref<SmartProperty<float>> ElapsedTime() {
    return Core::Data()->GetTemporaryProperty<float>("ElapsedTime");
}

// Differs from WaitingTimeElapsed only in its default key. A caller that passes one key to both
// asks for the same float twice.
Ref<SmartProperty<float>> WaitingTime(std::string_view key) {
    return Core::Data()->GetTemporaryProperty<float>(key);
}

Ref<SmartProperty<float>> WaitingTimeElapsed(std::string_view key) {
    return Core::Data()->GetTemporaryProperty<float>(key);
}

Ref<SmartProperty<int>> TapCount() {
    return Core::Data()->GetTemporaryProperty<int>("counterTextPropertyKey");
}

Ref<SmartProperty<std::string>> UpdatingText() {
    return Core::Data()->GetTemporaryProperty<std::string>("updatingTextPropertyKey");
}

} // namespace Lotmark::SharedProperties
