#pragma once

#include "pluginmanager/partners/Question.h"
#include "pluginmanager/partners/SimulatedPartner.h"
#include "pluginmanager/partners/SocialNetwork.h"

#include <map>

namespace partners {

// A network of the people in people.json. The player stays signed in until he signs out.
class SimulatedSocialNetwork : public SocialNetwork, public SimulatedPartner {
public:
    // What becomes of sign-ins, posts and requests.
    enum class Outcome {
        Ask, // the player decides
        Accepted,
        Declined,
        Offline, // no result comes, and the library doesn't start
    };

    static SimulatedSocialNetwork& Get();

    engine::Answer<> Initialize(NetworkSettings settings) override;
    bool IsInitialized() override { return isInitialized; }
    std::string Version() override { return "1.0"; }

    engine::Answer<std::string> DeferredLink() override;

    void SetDataProcessingOptions(std::vector<std::string> options, int country, int state) override;
    void SetAdvertiserTracking(bool isOn) override { Note("SetAdvertiserTracking", isOn); }

    engine::Answer<LoginResult> LogIn(std::vector<std::string> readPermissions) override;
    void LogOut() override;
    bool IsLoggedIn() override { return !token.tokenString.empty(); }
    const Nembrio::Plugins::FacebookAccessToken& AccessToken() override { return token; }

    engine::Answer<NetworkReply> Graph(std::string path, Nembrio::Plugins::HttpMethod method,
                                       std::optional<Form> form) override;
    engine::Answer<NetworkReply> Share(FeedPost post) override;
    engine::Answer<NetworkReply> Request(PeopleRequest request) override;

    void LogEvent(std::string event, std::optional<float> value, engine::JsonValue parameters) override;
    void LogPurchase(float price, std::string currency, engine::JsonValue parameters) override;

    Outcome outcome = Outcome::Ask;
    std::string deferredLink = settings["deferredLink"].Text(); // nobody has followed one as delivered
    std::map<std::string, std::string> graph; // replies by path, beside the player's id and name

private:
    SimulatedSocialNetwork() : SimulatedPartner("SocialNetwork") {}
    void SignIn(std::vector<std::string> permissions);
    engine::Answer<NetworkReply> Reply(Question question, std::string accepted);
    engine::Answer<bool> Decision(Question question);

    bool isInitialized = false;
    Nembrio::Plugins::FacebookAccessToken token;
};

} // namespace partners
