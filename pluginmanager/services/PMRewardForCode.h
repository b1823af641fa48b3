#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// Redeems codes that the player types in, and keeps profiles on a server.
class PMRewardForCode : public engine::Component {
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
    static void GetRewardForCode(const std::string& userId); // asks the player for the code
    static void GetRewardForCode(const std::string& userId, const std::string& code);
    static void SetTextRewardForCode(const std::string& title, const std::string& message,
                                     const std::string& titleError, const std::string& messageError,
                                     const std::string& okButton, const std::string& cancelButton);
    static void SendProfile(const std::string& profile);
    static void GetProfile(const std::string& id);
};

} // namespace PM
