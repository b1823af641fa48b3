#pragma once

#include "engine/base/OnlyOne.h"
#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace engine {
struct HttpAnswer;
}

namespace PM {

// Redeems codes that the player types in, and keeps profiles on a server. The servers and their keys are
// parameters; without an address a request fails and nothing is sent. Each request is signed for its hour.
class PMRewardForCode : public engine::Component, public engine::OnlyOne<PMRewardForCode> {
    DESCRIBED(PMRewardForCode)

public:
    inline static engine::Event<const std::string&, int> GetRewardSuccessEvent; // what, and how much
    inline static engine::Event<const std::string&> FailToGetRewardEvent;       // why
    inline static engine::Event<const std::string&> SendProfileSuccessEvent;    // its id
    inline static engine::Event<const std::string&> FailToSendProfileEvent;
    inline static engine::Event<const std::string&> GetProfileSuccessEvent; // the profile
    inline static engine::Event<const std::string&> FailToGetProfileEvent;

    static void InitIfDoesntExist(engine::Handle<engine::SceneObject> parent);

    // Nothing before that.
    static void GetRewardForCode(const std::string& userId); // asks the player, once at a time
    static void GetRewardForCode(const std::string& userId, const std::string& code);
    static void SetTextRewardForCode(const std::string& title, const std::string& message,
                                     const std::string& titleError, const std::string& messageError,
                                     const std::string& okButton, const std::string& cancelButton);
    static void SendProfile(const std::string& profile);
    static void GetProfile(const std::string& id);

private:
    void AskForCode(const std::string& userId);
    void Redeem(const std::string& userId, const std::string& code);
    static std::optional<std::string> TakeRewards(const engine::HttpAnswer& answer); // or why there are none
    void FailToGetReward(const std::string& why, bool isShown);

    struct Wording {
        std::string title = "Redeem Code";
        std::string message = "Enter the code to get your reward";
        std::string titleError = "REDEEM ERROR";
        std::string messageError = "SERVICE UNAVAILABLE, PLEASE TRY AGAIN LATER";
        std::string okButton = "OK";
        std::string cancelButton = "Cancel";
    };
    Wording wording;
    bool isAsking = false;
};

} // namespace PM
