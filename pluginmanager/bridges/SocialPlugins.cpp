/*
 * Passes start and stop on to the social parts that need them and sends both kinds of share panel
 * to the plug-in manager.
 */
#include "pluginmanager/bridges/SocialPlugins.h"

#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

void SocialPlugins::Initialize() {
    facebook.Initialize();
}

// Rating isn't initialized above but must be stopped: that is what cancels a rating answer still
// on its way.
void SocialPlugins::Deinitialize() {
    facebook.Deinitialize();
    rating.Deinitialize();
}

void SocialPlugins::OpenSharePanel(const Nembrio::Plugins::Texts& messages, const std::string& mailTitle,
                                   engine::Vector2 screenPosition) {
    PluginManager::OpenSharePanel(messages, mailTitle, screenPosition);
}

void SocialPlugins::OpenSharePanel(const std::string& message, engine::Handle<engine::Texture> picture,
                                   const std::string& mailTitle) {
    PluginManager::OpenSharePanel(message, picture, mailTitle);
}

} // namespace PM::CoreModule
