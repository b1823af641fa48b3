/*
 * Copies the engine's folders and headless flag into the framework's static fields; it needs at
 * least one content folder, the first of which serves two paths.
 */
#include "framework/core/Application.h"

#include "engine/base/Files.h"
#include "engine/scene/Application.h"

namespace Nembrio::Orvane {

using namespace engine;

void Application::CacheRuntimeValues() {
    IsBatchMode = application.isHeadless;
    StreamingAssetsPath = folders.content.front();
    DataPath = folders.content.front();
    PersistentDataPath = folders.data;
    TemporaryCachePath = folders.cache;
}

} // namespace Nembrio::Orvane
