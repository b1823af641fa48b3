/*
 * Signs the player in and out of the social network and caches the name and picture that it
 * supplies. A successful sign-in stores his id if none is stored, saves the network's name as his
 * own and raises LoginStatusChanged. Requests for name or picture are answered from the cache or
 * join a queue, whose first entry starts the fetch and which the answer empties. Signing out ends
 * in OnLogout, which clears this state through Forget and puts the default id and the generated
 * name back.
 */
#include "game/player/profile/LotmarkFacebook.h"

#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "framework/plugins/interfaces/IFacebook.h"
#include "framework/plugins/interfaces/ISocial.h"
#include "framework/ui/localization/Label.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/PropertyManager.h"
#include "game/player/profile/FacebookUtil.h"

namespace Lotmark::Social {

using namespace engine;

DESCRIBE(LotmarkFacebook) {
    c.Base<Nembrio::CoreService>();
}

namespace {

Nembrio::Plugins::IFacebook& SocialNetwork() {
    return Core::Plugins()->Social().Facebook();
}

std::string NameWithoutNetwork() {
    return Core::Data()->GetProperty<std::string>(MiscConfigNode::generatedNamePropertyKey)->Value();
}

std::string NoAccount() {
    Ref<BrimHoltProperty> definition = PropertyManager::GetBrimHoltProperty(LotmarkFacebook::FBIDKey);
    return definition ? definition->defaultValue : "";
}

} // namespace

bool LotmarkFacebook::IsAvailable() {
    return SocialNetwork().IsAvailable();
}

Handle<LotmarkFacebook> LotmarkFacebook::Instance() {
    if (!IsAvailable()) return nullptr;
    return Core::GetService<LotmarkFacebook>();
}

void LotmarkFacebook::Login() {
    LotmarkFacebook* self = Instance().Get();
    if (!self) return;
    // The subscriptions precede the call to Login below, so an answer that comes at once is not
    // missed. The lambda drops the event's argument, which OnIsLoggedIn does not take.
    self->loginSuccess =
        SocialNetwork().LoginSuccess.Add({self, [self](const auto&) { self->OnIsLoggedIn(); }});
    self->loginFail = SocialNetwork().LoginFail.Add({self, &LotmarkFacebook::OnLoginFail});
    SocialNetwork().Login();
}

void LotmarkFacebook::Logout() {
    constexpr double longestWait = 0.5; // seconds; not every plug-in answers
    LotmarkFacebook* self = Instance().Get();
    if (!self) return;
    self->logoutSuccess = SocialNetwork().LogoutSuccess.Add({self, &LotmarkFacebook::OnLogout});
    // Either the plug-in's answer or this timeout leads to OnLogout, whichever comes first. Forget
    // then cancels the other, so the sign-out is handled once.
    self->logoutTimeout = AfterReal(longestWait, {self, &LotmarkFacebook::OnLogout});
    SocialNetwork().Logout();
}

bool LotmarkFacebook::IsLoggedIn() const {
    return SocialNetwork().IsLoggedIn();
}

void LotmarkFacebook::GetMyProfileName(NameCallback callback) {
    if (!IsLoggedIn()) return callback(NameWithoutNetwork());
    if (!myName.empty()) return callback(myName);
    waitingForName.push_back(callback);
    // The entry just added is counted too, so a size of 2 or more means that an earlier caller has
    // started the fetch. Queuing before asking lets even an immediate answer reach this callback.
    if (waitingForName.size() > 1) return;
    naming = SocialNetwork().FacebookUserNameDownloaded.Add({this, &LotmarkFacebook::OnName});
    SocialNetwork().GetUserName();
}

void LotmarkFacebook::SetMyProfileName(Handle<Nembrio::UI::Label> nameLabel) {
    GetMyProfileName([nameLabel](const std::string& name) {
        // The name may arrive after the label has been destroyed, so the handle is tested only
        // now.
        if (nameLabel) nameLabel->SetTextDirectly(name);
    });
}

void LotmarkFacebook::SetMyProfileImage(Handle<Image> image) {
    if (!IsLoggedIn()) return image->SetOverrideSprite(nullptr);
    if (myAvatar) return image->SetOverrideSprite(myAvatar);
    waitingForPicture.push_back(image);
    if (waitingForPicture.size() > 1) return;
    // The number of sign-outs is captured as it is now. If the fetch starts at 0 and the player
    // signs out, Forget makes it 1, and the late picture is dropped even if another account has
    // signed in since.
    FacebookUtil::GetMyProfileImage({this, [this, account = signOuts](Ref<Texture> picture) {
                                         if (account == signOuts) OnPicture(picture);
                                     }});
}

void LotmarkFacebook::OnIsLoggedIn() {
    Nembrio::Log::Info("LotmarkFacebook OnIsLoggedIn");
    loginSuccess.End();
    loginFail.End();
    // Only the default value, which stands for no account, is overwritten; an id stored earlier
    // stays.
    if (PropertyManager::Load<std::string>(FBIDKey) == NoAccount())
        PropertyManager::Save(FBIDKey, SocialNetwork().GetUserId());
    GetMyProfileName(
        [](const std::string& name) { PropertyManager::Save(MiscConfigNode::playerNamePropertyKey, name); });
    // The name may still be on its way at this point. A listener that asks for it through
    // GetMyProfileName simply joins the queue.
    LoginStatusChanged.Raise(true);
}

void LotmarkFacebook::OnLoginFail() {
    Nembrio::Log::Info("LotmarkFacebook Login Fail");
    loginSuccess.End();
    loginFail.End();
    LoginStatusChanged.Raise(false);
}

void LotmarkFacebook::OnLogout() {
    // This comes before the event is raised, so its listeners find nothing of the old account in
    // the cache.
    Forget();
    PropertyManager::Save(FBIDKey, NoAccount());
    PropertyManager::Save(MiscConfigNode::playerNamePropertyKey, NameWithoutNetwork());
    LoginStatusChanged.Raise(false);
}

void LotmarkFacebook::OnName(const std::string& name) {
    naming.End();
    myName = name;
    // The queue is swapped out before the loop, so a callback may ask for the name again without
    // disturbing the iteration.
    for (const NameCallback& callback : std::exchange(waitingForName, {})) callback(name);
}

void LotmarkFacebook::OnPicture(Ref<Texture> picture) {
    // After a failed download the avatar stays null: the waiting images get no override, and the
    // next request tries again.
    if (picture) myAvatar = Make<Sprite>(picture);
    for (const Handle<Image>& image : std::exchange(waitingForPicture, {})) {
        if (image) image->SetOverrideSprite(myAvatar);
    }
}

void LotmarkFacebook::Forget() {
    // Raising the count is what makes a picture still being fetched count as stale.
    ++signOuts;
    myName.clear();
    myAvatar = nullptr;
    waitingForName.clear();
    waitingForPicture.clear();
    std::exchange(logoutTimeout, {}).Stop();
    for (Subscription* each : {&loginSuccess, &loginFail, &logoutSuccess, &naming}) each->End();
}

} // namespace Lotmark::Social
