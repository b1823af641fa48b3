/*
 * Declares the calls and events through which the game reaches the social network, and the records
 * that a sign-in hands back. Login, Logout, Invite and GetUserName return nothing, so a caller
 * learns the end from events such as LoginSuccess or LoginFail. AppRequest and GraphRequest also
 * take a handler, and GraphRequest has no event of its own. The access token lies inside the login
 * result, which travels with LoginSuccess.
 */
#pragma once

#include "engine/base/DateTime.h"
#include "framework/core/services/IPluginsService.h"

#include <optional>

namespace engine {
// The name is enough here, since ShareWithTexture only passes a handle; code that looks into the
// texture needs its full header.
class Texture;
}

namespace Nembrio::Plugins {

enum class HttpMethod : std::int32_t { Get = 0, Post = 1 };

// What lets the game act for a player who has signed in.
struct FacebookAccessToken {
    std::string tokenString;
    std::string userId;
    engine::DateTime expirationTime;
    Texts permissions;
};

// What a sign-in brings.
struct FacebookLoginResult {
    FacebookAccessToken accessToken;
};

// Sign-in, invitations and posts in the social network: `Core::Plugins()->Social().Facebook()`.
class IFacebook : public IPlugin {
public:
    using CompletionHandler = engine::Delegate<void(const std::string& error, const engine::Value& result)>;

    engine::Event<> Initialized;
    // The result is optional, so a listener has to check that it holds a value before reading the
    // token.
    engine::Event<const std::optional<FacebookLoginResult>&> LoginSuccess;
    engine::Event<> LoginFail;
    engine::Event<> LogoutSuccess;
    engine::Event<> InviteSuccess;
    engine::Event<> InviteFail;
    engine::Event<> AppRequestSuccess;
    engine::Event<> AppRequestFail;
    engine::Event<const std::string&> FacebookUserNameDownloaded;

    virtual bool IsInitialized() const = 0;
    virtual bool IsAvailable() const = 0;

    virtual bool IsLoggedIn() const = 0;
    virtual std::string GetUserId() const = 0;
    virtual void GetUserName() = 0; // it comes with FacebookUserNameDownloaded
    virtual void Login() = 0;
    virtual void Login(const Texts& permissions) = 0;
    virtual void Logout() = 0;

    virtual void Invite(const std::string& subject, const std::string& message, const std::string& link) = 0;
    virtual void Invite(const std::string& subject, const std::string& message, const std::string& link,
                        const Texts& toFacebookUsers) = 0;
    virtual void AppRequest(const std::string& message, const Texts& to, const std::string& data,
                            const std::string& title, const Texts& excludeIds, int maxRecipients,
                            CompletionHandler completionHandler) = 0;

    // Of the three forms this one spells out everything; the next leaves out the parameters, and
    // the last leaves out the method too.
    virtual void GraphRequest(const std::string& path, HttpMethod method, const ValueMap& parameters,
                              CompletionHandler completionHandler) = 0;
    virtual void GraphRequest(const std::string& path, HttpMethod method,
                              CompletionHandler completionHandler) = 0;
    virtual void GraphRequest(const std::string& path, CompletionHandler completionHandler) = 0;

    // Neither way of sharing has an event or a handler here, so a caller cannot learn from this
    // interface how it ended.
    virtual void Share(const std::string& subject, const std::string& link, const std::string& pictureUrl,
                       const std::string& message) = 0;
    virtual void ShareWithTexture(const std::string& subject, const std::string& link,
                                  engine::Handle<engine::Texture> picture, const std::string& message) = 0;
    virtual void Like() = 0;
};

} // namespace Nembrio::Plugins
