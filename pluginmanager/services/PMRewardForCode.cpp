/*
 * Turns codes into rewards and stores or fetches profiles, through signed web requests whose
 * outcomes come back as static events. A prompt in AskForCode leads to Redeem, and a caller that
 * already has a code reaches Redeem directly; TakeRewards then raises the rewards or returns a
 * reason that FailToGetReward passes on. Profiles take a shorter path through AskProfileServer and
 * ReadProfileReply. InitIfDoesntExist must come first, since the other public calls do nothing
 * while there is no instance. The wording kept on that instance serves both the prompt and the
 * failure popup.
 */
#include "pluginmanager/services/PMRewardForCode.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Hash.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Number.h"
#include "engine/base/PercentEncoding.h"
#include "engine/base/Text.h"
#include "engine/net/Web.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMPopup.h"

// Neither codes nor signed addresses nor what these servers answer may reach the log.
namespace PM {

using namespace engine;

namespace {

constexpr const char* serviceFailed = "SERVICE_NOT_WORK";
constexpr const char* undefinedError = "UNDEFINED ERROR";
constexpr const char* brokenReply = "WWW ERROR";

// The hour for which a request is signed, by the clock of this machine.
std::string HourStamp() {
    DateTime now = Clock::LocalNow();
    return Format("{0}-{1}-{2}-{3}", now.Year(), now.Month(), now.Day(), now.Hour());
}

// The servers sign plain ASCII, in which any other character is a question mark.
std::string Sign(const std::string& keyParameter, const std::string& text) {
    std::string signedText;
    // The loop goes over UTF-16 units, so "é" gives one question mark and an emoji outside the
    // basic plane gives two. A loop over UTF-8 bytes would give two for "é" and so a different
    // signature.
    for (char16_t unit : ToUtf16(PluginManager::GetParameter(keyParameter) + "_" + text))
        signedText += unit < 128 ? static_cast<char>(unit) : '?';
    return Md5(signedText);
}

Answer<HttpAnswer> Ask(const std::string& server, HttpRequest request) {
    // A missing address takes the same road as a failed request: the caller gets a ready answer
    // with a fault in it, so its handler still has an outcome to report.
    if (!server.empty()) return Web::Send(std::move(request));
    HttpAnswer noServer;
    noServer.fault = HttpFault::Refused;
    return Answer<HttpAnswer>::Given(noServer);
}

// `parameters` is the beginning of their names.
Answer<HttpAnswer> AskProfileServer(const std::string& parameters, const std::string& field,
                                    const std::string& value) {
    // For "PM_GET_PRO" the address comes from PM_GET_PRO_URL and the signing key from
    // PM_GET_PRO_PRIVKEY.
    const std::string server = PluginManager::GetParameter(parameters + "_URL");
    // Read once and used twice: the hour sent as "t" must be the one inside the signature, and a
    // second reading could fall into the next hour.
    const std::string hour = HourStamp();
    HttpRequest request = Web::Request(server + "?t=" + hour + "&r=" + Sign(parameters + "_PRIVKEY", hour));
    request.Field(field, value);
    return Ask(server, std::move(request));
}

// Unless it is empty.
void TakeParameter(const char* name, std::string& text) {
    if (std::string value = PluginManager::GetParameter(name); !value.empty()) text = value;
}

// A part that the reply must have, or it is broken.
const JsonValue& Part(const JsonValue& reply, std::string_view name) {
    // The throw is caught in ReadProfileReply or TakeRewards, which turn it into a failure text.
    // The result refers into the reply, so the reply has to outlive it.
    if (!reply.Has(name)) throw std::runtime_error("a part is missing");
    return reply[name];
}

const JsonValue& Part(const JsonValue& reply, std::string_view name, JsonKind kind) {
    const JsonValue& part = Part(reply, name);
    if (part.Kind() != kind) throw std::runtime_error("a part is of the wrong kind");
    return part;
}

struct ProfileReply {
    bool isGood;
    std::string text; // the wanted part, or what went wrong
};

// One of the servers confirms a good reply with "Success", the other only sends the wanted part.
ProfileReply ReadProfileReply(const HttpAnswer& answer, std::string_view wanted, bool isConfirmed) {
    if (!answer.Ok()) return {false, undefinedError};
    try {
        JsonValue reply = JsonValue::Read(answer.Text());
        if (reply.Kind() != JsonKind::Object) throw std::runtime_error("it is no object");
        const bool hasWord = reply.Has("Success");
        // A false "Success" yields the server's own "Error" text. If that part is missing too,
        // Part throws and the text becomes brokenReply.
        if (hasWord && !Part(reply, "Success", JsonKind::Bool).Bool())
            return {false, Part(reply, "Error").Text()};
        // The confirming word must be there exactly when it is expected. GetProfile passes true,
        // so "contents" without "Success" is a failure; SendProfile passes false, so "datapoint"
        // beside a true "Success" is one as well. Both end in undefinedError.
        const bool isGood = hasWord == isConfirmed && reply.Has(wanted);
        return {isGood, isGood ? reply[wanted].Text() : undefinedError};
    } catch (const std::exception& error) {
        PMLogger::Warning(std::string("Profile ERROR while parsing application: ") + error.what());
        return {false, brokenReply};
    }
}

} // namespace

DESCRIBE(PMRewardForCode) {
    c.Base<Component>();
}

void PMRewardForCode::InitIfDoesntExist(Handle<SceneObject> parent) {
    // A second call keeps the first instance and ignores the new parent.
    if (instance) return;
    Handle<SceneObject> home = scenes.Active()->Create("RewardForCode");
    if (parent) home->SetParent(parent, false);
    instance = home->Add<PMRewardForCode>();
}

void PMRewardForCode::GetRewardForCode(const std::string& userId) {
    // While a prompt is open a further call is dropped, not queued.
    if (instance && !instance->isAsking) instance->AskForCode(userId);
}

void PMRewardForCode::GetRewardForCode(const std::string& userId, const std::string& code) {
    if (instance) instance->Redeem(userId, code);
}

void PMRewardForCode::SetTextRewardForCode(const std::string& title, const std::string& message,
                                           const std::string& titleError, const std::string& messageError,
                                           const std::string& okButton, const std::string& cancelButton) {
    // All six texts are replaced, empty ones included. The title and message parameters, where
    // set, still replace theirs when the prompt is next shown.
    if (instance) instance->wording = {title, message, titleError, messageError, okButton, cancelButton};
}

void PMRewardForCode::SendProfile(const std::string& profile) {
    if (!instance) return;
    AskProfileServer("PM_SEND_PRO", "contents", profile)
        .Then(instance.Get(), [](const Answer<HttpAnswer>& answer) {
            ProfileReply reply = ReadProfileReply(answer.Value(), "datapoint", false);
            (reply.isGood ? SendProfileSuccessEvent : FailToSendProfileEvent).Raise(reply.text);
        });
}

void PMRewardForCode::GetProfile(const std::string& id) {
    if (!instance) return;
    AskProfileServer("PM_GET_PRO", "datapoint", id)
        .Then(instance.Get(), [](const Answer<HttpAnswer>& answer) {
            ProfileReply reply = ReadProfileReply(answer.Value(), "contents", true);
            (reply.isGood ? GetProfileSuccessEvent : FailToGetProfileEvent).Raise(reply.text);
        });
}

void PMRewardForCode::AskForCode(const std::string& userId) {
    PMLogger::Info("PMRewardForCode : getRewardForCode");
    TakeParameter("PM_REWARD_TITLE", wording.title);
    TakeParameter("PM_REWARD_MESSAGE", wording.message);
    isAsking = true;
    PMPopup::ShowNativePrompt(wording.title, wording.message, "", {wording.okButton, wording.cancelButton})
        .Then(this, [this, userId](const Answer<std::optional<std::string>>& typed) {
            // Cleared before the answer is looked at, so that neither cancelling nor a failed
            // redemption blocks the next prompt.
            isAsking = false;
            if (!typed.Value()) return PMLogger::Info("PMRewardForCode : PromptCancelledEvent");
            Redeem(userId, *typed.Value());
        });
}

void PMRewardForCode::Redeem(const std::string& userId, const std::string& code) {
    // An unset parameter counts as yes; the popup stays away for the exact text "FALSE".
    const bool showsFailure = PluginManager::GetParameter("PM_REWARD_SHOW_FAIL") != "FALSE";
    const std::string server = PluginManager::GetParameter("PM_REWARD_URL");
    const std::string hour = HourStamp();
    // The code is signed as it was typed but sent percent-encoded, so that a "&" in it can't start
    // a new query field. Signing the encoded form would change the signature of such a code.
    const std::string query = "?code=" + PercentEncode(code) + "&t=" + hour +
                              "&r=" + Sign("PM_REWARD_PRIVKEY", code + "_" + hour) +
                              "&user=" + PercentEncode(userId);
    Ask(server, Web::Request(server + "/redeem_codes/controller/redeem_code" + query))
        .Then(this, [this, showsFailure](const Answer<HttpAnswer>& answer) {
            std::optional<std::string> failure = TakeRewards(answer.Value());
            if (failure) FailToGetReward(*failure, showsFailure);
        });
}

std::optional<std::string> PMRewardForCode::TakeRewards(const HttpAnswer& answer) {
    if (!answer.Ok()) return serviceFailed;
    try {
        JsonValue reply = JsonValue::Read(answer.Text());
        if (!Part(reply, "success", JsonKind::Bool).Bool()) return Part(reply, "error").Text();
        // An empty list is a success that raises no event. Rewards are raised while the list is
        // read, so those before a malformed entry have already gone out when the failure is
        // returned.
        for (const JsonValue& reward : Part(reply, "data", JsonKind::List).Items()) {
            // A count that is no whole number skips its reward and lets the rest go on, whereas a
            // missing "count" throws and ends the reading.
            std::optional<int> amount = ParseInt(Part(reward, "count").Text());
            if (amount) GetRewardSuccessEvent.Raise(Part(reward, "variable_name").Text(), *amount);
        }
        return std::nullopt;
    } catch (const std::exception& error) {
        PMLogger::Warning(std::string("GetRewardFromServer ERROR while parsing application: ") +
                          error.what());
        return serviceFailed;
    }
}

void PMRewardForCode::FailToGetReward(const std::string& why, bool isShown) {
    PMLogger::Warning("WARNING problem with connections to get REWARD ");
    // The player sees the fixed wording; the actual reason goes to the event, which is raised
    // whether or not the popup is shown.
    if (isShown) PMPopup::ShowNativePopup(wording.titleError, wording.messageError, {wording.okButton});
    FailToGetRewardEvent.Raise(why);
}

} // namespace PM
