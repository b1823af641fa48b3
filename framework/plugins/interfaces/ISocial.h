#pragma once

#include "engine/base/Vector2.h"
#include "framework/plugins/interfaces/IFacebook.h"

namespace Nembrio::Plugins {

// Leads to the page on which the game is rated.
class IRating : public IPlugin {
public:
    using Callback = engine::Delegate<void(bool succeeded)>;

    engine::Event<> RatingPageOpened;
    engine::Event<> RatingSuccess;
    engine::Event<> RatingFail;

    virtual bool IsAvailable() const = 0;
    virtual void OpenRatePage(Callback callback) = 0;
    void OpenRatePage() { OpenRatePage(nullptr); }
};

// Hands a text to the messenger.
class IWhatsapp : public IPlugin {
public:
    virtual bool IsAvailable() const = 0;
    virtual void SendMessage(const std::string& message) = 0;
};

// Begins a mail for the player to send.
class IMail : public IPlugin {
public:
    virtual void ShowComposer(const std::string& toAddress, const std::string& subject,
                              const std::string& text, bool isHtml) = 0;
    virtual void ShowComposer(const std::string& toAddress, const std::string& subject,
                              const std::string& text, const std::string& imageUrl) = 0;
    // Without this one, an address in quotes would pass for a bool.
    void ShowComposer(const std::string& toAddress, const std::string& subject, const std::string& text,
                      const char* imageUrl) {
        ShowComposer(toAddress, subject, text, std::string(imageUrl));
    }
};

// Begins a text message for the player to send. The composers answer whether they opened.
class ISms : public IPlugin {
public:
    virtual bool IsAvailable() const = 0;
    virtual bool ShowComposer(const std::string& body) = 0;
    virtual bool ShowComposer(const Texts& recipients, const std::string& body) = 0;
};

// Short posts and followers. No plug-in offers them any more.
class ITwitter : public IPlugin {
public:
    using UserCallback = engine::Delegate<void(const std::string& user)>;
    using CheckCallback = engine::Delegate<void(const std::string& user, bool isFollowed)>;

    engine::Event<const std::string&> FollowSuccess;
    engine::Event<const std::string&> FollowFail;
    engine::Event<const std::string&, bool> FollowCheckSuccess;
    engine::Event<const std::string&> FollowCheckFail;

    virtual bool CanTweet() const = 0;
    virtual void Tweet(const std::string& status, const std::string& pathToImage = "",
                       const std::string& link = "") = 0;
    virtual void TweetWithImageUrl(const std::string& status, const std::string& urlToImage,
                                   const std::string& link) = 0;
    virtual void Follow(const std::string& user, UserCallback succeeded = nullptr,
                        UserCallback failed = nullptr) = 0;
    virtual void CheckTwitterFollow(const std::string& user, CheckCallback succeeded = nullptr,
                                    UserCallback failed = nullptr) = 0;
};

// The ways in which a player reaches others: `Core::Plugins()->Social()`.
class ISocial : public IPlugin {
public:
    virtual IFacebook& Facebook() = 0;
    virtual ISms& Sms() = 0;
    virtual IMail& Mail() = 0;
    virtual IWhatsapp& Whatsapp() = 0;
    virtual IRating& Rating() = 0;
    [[deprecated("Twitter is no longer available through SDKs and Plugins module. Remove the implementation "
                 "or use an alternative.")]] ITwitter*
    Twitter() {
        return nullptr;
    }

    virtual void OpenSharePanel(const Texts& messages, const std::string& mailTitle,
                                engine::Vector2 screenPosition) = 0;
    virtual void OpenSharePanel(const std::string& message, engine::Handle<engine::Texture> picture,
                                const std::string& mailTitle) = 0;
};

} // namespace Nembrio::Plugins
