#include "framework/core/Application.h"

#include "engine/base/Files.h"
#include "engine/scene/Application.h"

namespace Nembrio::Orvane {

void Application::CacheRuntimeValues() {
    IsBatchMode = engine::application.isHeadless;
    StreamingAssetsPath = engine::folders.content.front();
    DataPath = engine::folders.content.front();
    PersistentDataPath = engine::folders.data;
    TemporaryCachePath = engine::folders.cache;
}

} // namespace Nembrio::Orvane
