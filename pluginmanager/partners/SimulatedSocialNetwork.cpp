/*
 * Plays a social network from local data, preset replies and the player's decisions. LogIn and
 * Graph give results only after Initialize has succeeded; Share and Request need a signed-in
 * player. LogIn asks through Decision directly, Share and Request through Reply, which turns the
 * decision into text. The token in memory says whether somebody is signed in, and a mark in the
 * preferences lets the next Initialize sign him in again.
 */
#include "pluginmanager/partners/SimulatedSocialNetwork.h"

#include "engine/base/Clock.h"
#include "engine/base/Guid.h"
#include "engine/device/Preferences.h"
#include "framework/ui/localization/Translation.h"
#include "pluginmanager/partners/People.h"

namespace partners {

using namespace engine;
using Nembrio::Localization::Translate;
using Nembrio::Plugins::HttpMethod;

namespace {

constexpr const char* isSignedIn = "partners.socialNetwork"; // in the preferences

} // namespace

SocialNetwork& SocialNetwork::StandIn() {
    return SimulatedSocialNetwork::Get();
}

SimulatedSocialNetwork& SimulatedSocialNetwork::Get() {
    static SimulatedSocialNetwork& network = *new SimulatedSocialNetwork;
    return network;
}

Answer<> SimulatedSocialNetwork::Initialize(NetworkSettings settings) {
    Note("Initialize", settings.appId);
    Answer<> done;
    // Through Later even when answerSeconds is 0, so the answer comes in a later frame unless the
    // application is quitting. The outcome counts as it is then, not as it was at the call.
    Later(answerSeconds, [this, done] {
        isInitialized = outcome != Outcome::Offline;
        // Before the answer is given, so that its receiver already finds the player signed in. The
        // permissions aren't stored, so the renewed token has none.
        if (isInitialized && preferences.GetInt(isSignedIn) == 1) SignIn({});
        done.Give();
    });
    return done;
}

Answer<std::string> SimulatedSocialNetwork::DeferredLink() {
    constexpr const char* wasTold = "partners.deferredLink"; // in the preferences
    Note("DeferredLink");
    Answer<std::string> answer;
    Later(0, [this, answer] {
        // Only the link told last is remembered. After A has been told, A gives an empty text and
        // B is news; A would be news again after B.
        const bool isNews = !deferredLink.empty() && preferences.GetText(wasTold) != deferredLink;
        if (isNews) preferences.SetText(wasTold, deferredLink);
        answer.Give(isNews ? deferredLink : "");
    });
    return answer;
}

void SimulatedSocialNetwork::SetDataProcessingOptions(std::vector<std::string> options, int country,
                                                      int state) {
    Note("SetDataProcessingOptions", options, country, state);
}

Answer<LoginResult> SimulatedSocialNetwork::LogIn(std::vector<std::string> readPermissions) {
    Note("LogIn", readPermissions);
    // Fails without asking the player. A refusal, in contrast, arrives as a result with the error
    // "cancelled".
    if (!isInitialized || outcome == Outcome::Offline) return Answer<LoginResult>::Failed("no result");
    Answer<LoginResult> answer;
    const Person& player = Person::Player();
    Question question;
    question.picture = "content:" + player.Face();
    question.name = player.name;
    question.text = Translate("partners.signIn.text", true);
    question.yes = "partners.signIn.yes";
    Decision(std::move(question)).Then([=, this](const Answer<bool>& decision) {
        // SignIn has to come first, since it fills the token that is copied into the result. A
        // refusal leaves an earlier token as it was.
        if (decision.Value()) SignIn(readPermissions);
        LoginResult result;
        if (decision.Value())
            result.accessToken = token;
        else
            result.error = "cancelled";
        answer.Give(result);
    });
    return answer;
}

void SimulatedSocialNetwork::SignIn(std::vector<std::string> permissions) {
    // A new text for each sign-in. IsLoggedIn looks only at whether it is empty, not at the
    // expiration time.
    token.tokenString = NewGuid().Text();
    token.userId = Person::Player().id;
    token.expirationTime = Clock::UtcNow() + TimeSpan::FromDays(60);
    token.permissions = std::move(permissions);
    preferences.SetInt(isSignedIn, 1);
}

void SimulatedSocialNetwork::LogOut() {
    Note("LogOut");
    // Clearing the token ends this session; deleting the mark keeps the next Initialize from
    // starting another.
    token = {};
    preferences.Delete(isSignedIn);
}

Answer<NetworkReply> SimulatedSocialNetwork::Graph(std::string path, HttpMethod method,
                                                   std::optional<Form> form) {
    Note("Graph", method == HttpMethod::Post ? "POST" : "GET", path, form.value_or(Form()));
    if (!isInitialized || outcome == Outcome::Offline) return Answer<NetworkReply>::Failed("no result");
    NetworkReply reply;
    // Preset replies come first and need no sign-in. The path must match exactly, with its query,
    // and the method and form play no part.
    if (auto found = graph.find(path); found != graph.end()) {
        reply.text = found->second;
    } else if (path.starts_with("me?fields=") && IsLoggedIn()) {
        // The id and name are both given, whichever fields the path names: "me?fields=name" brings
        // the id as well.
        const Person& player = Person::Player();
        reply.text = JsonValue::Object({{"id", player.id}, {"name", player.name}}).Write();
    } else {
        // An unknown path still gets an answer, not a failure, with the message both in error and
        // in the JSON text. A path with "me?fields=" ends here too when nobody is signed in.
        reply.error = "there is nothing at " + path;
        reply.text = JsonValue::Object({{"error", JsonValue::Object({{"message", reply.error}})}}).Write();
    }
    Answer<NetworkReply> answer;
    // The reply is already composed, so changes to graph during the wait don't reach it.
    InItsTime([=] { answer.Give(reply); });
    return answer;
}

Answer<NetworkReply> SimulatedSocialNetwork::Share(FeedPost post) {
    Note("Share", post.link, post.linkName, post.description, post.picture);
    Question question;
    question.title = "partners.share.title";
    question.picture = post.picture;
    question.name = post.linkName;
    question.text = post.description;
    question.link = post.link;
    question.yes = "partners.share.yes";
    return Reply(std::move(question), "{\"postId\":\"1\"}");
}

Answer<NetworkReply> SimulatedSocialNetwork::Request(PeopleRequest request) {
    Note("Request", request.title, request.message, request.data, request.to);
    // The reply to a yes repeats the recipients: for the ids 7 and 9, "to" lists 7 and 9. Without
    // recipients it stays empty, as the player isn't asked to pick any.
    std::vector<JsonValue> to(request.to.begin(), request.to.end());
    JsonValue accepted = JsonValue::Object({{"request", "1"}, {"to", JsonValue::List(std::move(to))}});
    Question question;
    question.title = "partners.request.title";
    question.name = request.title;
    question.text = request.message;
    question.people = request.to.empty()
                          ? Translate("partners.toAnyFriend", true)
                          : Translate("partners.toPeople", true, {std::to_string(request.to.size())});
    question.yes = "partners.request.yes";
    return Reply(std::move(question), accepted.Write());
}

Answer<NetworkReply> SimulatedSocialNetwork::Reply(Question question, std::string accepted) {
    // Checked before the question, so a player who isn't signed in never sees one.
    if (!IsLoggedIn() || outcome == Outcome::Offline) return Answer<NetworkReply>::Failed("no result");
    Answer<NetworkReply> answer;
    Decision(std::move(question)).Then([=](const Answer<bool>& decision) {
        NetworkReply reply;
        // A refusal leaves error empty, so callers must look for "cancelled" in the text.
        reply.text = decision.Value() ? accepted : "{\"cancelled\":true}";
        answer.Give(reply);
    });
    return answer;
}

// Gives each question the same partner title, then waits answerSeconds before it looks at the
// outcome; a change during the wait still counts.
Answer<bool> SimulatedSocialNetwork::Decision(Question question) {
    question.partner = "partners.signIn.title";
    Answer<bool> decision;
    InItsTime([=, this] {
        if (outcome != Outcome::Ask) return void(decision.Give(outcome == Outcome::Accepted));
        AskPlayer(question).Then([decision](const Answer<bool>& given) { decision.Give(given.Value()); });
    });
    return decision;
}

void SimulatedSocialNetwork::LogEvent(std::string event, std::optional<float> value, JsonValue parameters) {
    // A missing value is noted as an empty JsonValue, so the parameters keep their place in the
    // note.
    Note("LogEvent", event, value ? JsonValue(*value) : JsonValue(), parameters);
}

void SimulatedSocialNetwork::LogPurchase(float price, std::string currency, JsonValue parameters) {
    Note("LogPurchase", price, currency, parameters);
}

} // namespace partners
