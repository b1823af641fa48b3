/*
 * Stands in for the social network, with its state held in the configuration node and not in this
 * class. The queries check that node first and answer false or an empty text without it. Longer
 * overloads drop their extra arguments and call the shortest form, so each kind of request has one
 * place that decides its end.
 */
#pragma once

#include "framework/plugins/interfaces/IFacebook.h"
#include "framework/plugins/testplugins/TestEvent.h"
#include "framework/plugins/testplugins/TestPart.h"

namespace Nembrio::TestPlugins {

// A social network without a network: each request ends as the configuration says.
class Facebook : public TestPart<Plugins::IFacebook> {
public:
    using Text = const std::string&;
    using Texts = Plugins::Texts;

    void Initialize() override;

    bool IsInitialized() const override { return node && Settings().isInitialized; }
    bool IsAvailable() const override { return node && Settings().isAvailable; }
    bool IsLoggedIn() const override { return node && Settings().isLoggedIn; }
    std::string GetUserId() const override { return node ? Settings().userId : ""; }
    void GetUserName() override;

    void Login() override;
    void Login(const Texts& permissions) override;
    void Logout() override;

    void Invite(Text subject, Text message, Text link) override;
    // The chosen recipients make no difference to the outcome.
    void Invite(Text subject, Text message, Text link, const Texts&) override {
        Invite(subject, message, link);
    }
    // Only its events tell the end: the handler is never called.
    void AppRequest(Text, const Texts&, Text, Text, const Texts&, int, CompletionHandler) override;

    void GraphRequest(Text path, CompletionHandler handler) override;
    void GraphRequest(Text path, Plugins::HttpMethod, CompletionHandler handler) override {
        GraphRequest(path, handler);
    }
    // Method and parameters are dropped, so a Post with values ends just like a Get without any.
    void GraphRequest(Text path, Plugins::HttpMethod, const Plugins::ValueMap&,
                      CompletionHandler handler) override {
        GraphRequest(path, handler);
    }

    void Share(Text subject, Text link, Text pictureUrl, Text message) override;
    void ShareWithTexture(Text subject, Text link, engine::Handle<engine::Texture>, Text message) override;
    void Like() override;

private:
    // Callers must check node first. The reference is to the configuration itself, not a copy, so
    // what Login and Logout write there is what IsLoggedIn sees.
    FacebookConfig& Settings() const { return node->social.facebook; }
    // Takes a pointer to a member, not a value, so that the result can be read when the request
    // ends.
    void EndLater(TestEvent event, ActionResult FacebookConfig::*result);

    std::optional<Plugins::FacebookLoginResult> loginResultData; // as it was at the start
};

} // namespace Nembrio::TestPlugins
