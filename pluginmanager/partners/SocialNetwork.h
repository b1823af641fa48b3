#pragma once

#include "engine/base/Answer.h"
#include "engine/base/JsonValue.h"
#include "framework/plugins/interfaces/IFacebook.h"

namespace partners {

// How the library is started.
struct NetworkSettings {
    std::string appId;
    bool usesCookies = true;
    bool writesLog = true;
    bool asksForStatus = true;
    bool readsMarkup = false;
    bool asksOnceForRequests = true; // a friend who was invited needs no second dialog
    std::string locale = "en_US";
};

// How a sign-in ended.
struct LoginResult {
    Nembrio::Plugins::FacebookAccessToken accessToken;
    std::string error; // empty when all went well
};

// What the network answered to anything else.
struct NetworkReply {
    std::string error; // empty when all went well
    std::string text;  // as it came, mostly a JSON object
};

// A post with a link, on the page of somebody.
struct FeedPost {
    std::string userId;
    std::string link;
    std::string linkName;
    std::string caption;
    std::string description;
    std::string picture; // its address, or empty
    std::string mediaSource;
};

// A message from the game to other people.
struct PeopleRequest {
    std::string message;
    std::vector<std::string> to; // ids; nobody: the player chooses
    std::vector<std::string> filters;
    std::vector<std::string> excludeIds;
    int maxRecipients = 0; // 0: any number
    std::string data;
    std::string title;
};

// The client library of a social network. An answer that fails means that no result came at all.
class SocialNetwork {
public:
    virtual ~SocialNetwork() = default;
    static SocialNetwork& StandIn();

    virtual engine::Answer<> Initialize(NetworkSettings settings) = 0; // ask IsInitialized afterwards
    virtual bool IsInitialized() = 0;
    virtual std::string Version() = 0;

    // The link that has led the player to the game's page in the store, told once; else an empty text.
    virtual engine::Answer<std::string> DeferredLink() = 0;

    virtual void SetDataProcessingOptions(std::vector<std::string> options, int country = 0,
                                          int state = 0) = 0;
    virtual void SetAdvertiserTracking(bool isOn) = 0;

    virtual engine::Answer<LoginResult> LogIn(std::vector<std::string> readPermissions) = 0;
    virtual void LogOut() = 0;
    virtual bool IsLoggedIn() = 0;
    virtual const Nembrio::Plugins::FacebookAccessToken& AccessToken() = 0; // empty when nobody is signed in

    using Form = std::vector<std::pair<std::string, std::string>>;
    virtual engine::Answer<NetworkReply> Graph(std::string path, Nembrio::Plugins::HttpMethod method,
                                               std::optional<Form> form = {}) = 0;
    virtual engine::Answer<NetworkReply> Share(FeedPost post) = 0;
    virtual engine::Answer<NetworkReply> Request(PeopleRequest request) = 0;

    // The parameters are an object.
    virtual void LogEvent(std::string name, std::optional<float> value, engine::JsonValue parameters) = 0;
    virtual void LogPurchase(float price, std::string currency, engine::JsonValue parameters) = 0;
};

} // namespace partners
