/*
 * Passes three kinds of news about tags on to listeners. Each handler writes to the log and then
 * raises its own event with the text it was given, unchanged. No state is kept between calls, so
 * the handlers work in whatever order the news comes.
 */
#include "pluginmanager/ads/PMWKTagsManager.h"

#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

DESCRIBE(PMWKTagsManager) {
    c.Base<Component>();
    c.METHOD(TagLoadDidSucceed).METHOD(LoadTagDidFail).METHOD(TagDisplayDidSucceed);
}

void PMWKTagsManager::TagLoadDidSucceed(const std::string& type) {
    PMLogger::Info([&] { return "PMWKTagsManager : TagLoadDidSucceed : " + type; });
    // Raised after the log line, so that line stands before anything the listeners write.
    PMWKTagsLoadSuccessEvent.Raise(type);
}

void PMWKTagsManager::LoadTagDidFail(const std::string& placement) {
    PMLogger::Info([&] { return "PMWKTagsManager : LoadTagDidFail : " + placement; });
    PMWKTagsLoadFailEvent.Raise(placement);
}

void PMWKTagsManager::TagDisplayDidSucceed(const std::string& type) {
    PMLogger::Info([&] { return "PMWKTagsManager : TagDisplayDidSucceed : " + type; });
    PMWKTagsDisplayDidSucceedEvent.Raise(type);
}

} // namespace PM
