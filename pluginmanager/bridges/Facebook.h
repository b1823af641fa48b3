/*
 * Declares the Facebook bridge, which holds little state of its own: login status and user id are
 * asked of PluginManager each time. The relaying base connects the manager's events to those of
 * the interface.
 */
#pragma once

#include "pluginmanager/bridges/PluginsForPluginManagerConfigNode.h"
#include "pluginmanager/bridges/Relaying.h"

namespace PM::CoreModule {

// The plug-in manager's social network.
class Facebook : public Relaying<Nembrio::Plugins::IFacebook> {
public:
    using Text = const std::string&;
    using Texts = Nembrio::Plugins::Texts;

    // Comes before any login, or the events stay unconnected and the configured permissions
    // unknown.
    void Initialize() override;

    bool IsInitialized() const override;
    // Says only that this bridge exists. Whether Facebook is ready to use is told by
    // IsInitialized.
    bool IsAvailable() const override { return true; }

    bool IsLoggedIn() const override;
    std::string GetUserId() const override;
    void GetUserName() override;
    void Login() override;
    void Login(const Texts& permissions) override;
    void Logout() override;

    // Text already is a constant reference, so these parameters are not copied although they look
    // like values.
    void Invite(Text subject, Text message, Text link) override;
    void Invite(Text subject, Text message, Text link, const Texts& toFacebookUsers) override;
    void AppRequest(Text message, const Texts& to, Text data, Text title, const Texts& excludeIds,
                    int maxRecipients, CompletionHandler completionHandler) override;

    void GraphRequest(Text path, Nembrio::Plugins::HttpMethod method,
                      const Nembrio::Plugins::ValueMap& parameters,
                      CompletionHandler completionHandler) override;
    void GraphRequest(Text path, Nembrio::Plugins::HttpMethod method,
                      CompletionHandler completionHandler) override;
    void GraphRequest(Text path, CompletionHandler completionHandler) override;

    void Share(Text subject, Text link, Text pictureUrl, Text message) override;
    void ShareWithTexture(Text subject, Text link, engine::Handle<engine::Texture> picture,
                          Text message) override;
    void Like() override;

private:
    void FailWithoutManager();

    // Empty until Initialize, and maybe after it, so Login checks it before use.
    engine::Ref<PluginsForPluginManagerConfigNode> configNode;
};

} // namespace PM::CoreModule
