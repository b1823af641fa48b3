/*
 * Turns what one rule of the road notices into points, messages and sounds. Bind comes first, as
 * it fetches the clock, the totals and the settings; Init, Enable or EnableForLesson then starts
 * the rule, and the subclass fills listening in OnEnabled. Rewards and faults take the same path
 * through IncreasePoints and Penalize: IsDue decides, ShowMessage tells, Book counts. Each rule
 * has its own totals and also adds to the shared ones, which ComfortPoints follows.
 */
#include "game/missions/scoring/BasePoints.h"

#include "engine/base/Number.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IDataService.h"
#include "game/common/Moment.h"
#include "game/missions/zones/ResetCarPosition.h"
#include "game/player/offers/VIPPass.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/ui/messages/MessagesWindow.h"

#include <algorithm>

namespace Lotmark {

using namespace engine;

using Nembrio::Log;

DESCRIBE(BasePoints) {
    c.Base<Described>();
}

namespace {

constexpr float longestRewind = 30; // seconds

// What the car is carried through then is not the player's driving.
bool IsTimeRunningBack() {
    Handle<BaseGameRecorder> recorder = BaseGameRecorder::Instance();
    return recorder && (recorder->recorderState == RecorderState::Rewinding ||
                        recorder->recorderState == RecorderState::ForcingRewind);
}

} // namespace

void BasePoints::Bind(Ref<ComfortPointsConfig> node) {
    config = std::move(node);
    const std::string name(GetClass().Name());
    time = Core::Data()->GetTemporaryProperty<float>(config->timePropertyKey);
    // The own totals are named after the class, while the shared ones come from the config, so all
    // rules bound to that node add to the same two.
    rewards = {Core::Data()->GetTemporaryProperty<int>(name + "_positive"), config->PositivePoints()};
    penalties = {Core::Data()->GetTemporaryProperty<int>(name + "_negative"), config->NegativePoints()};
    TakeSettings();
}

void BasePoints::TakeSettings() {
    const std::string_view name = GetClass().Name();
    auto found = std::ranges::find(config->comfortPointSettings, name, &ComfortPointSetting::key);
    // Without an entry isUsable is false, and Pause then keeps enabled false however often the
    // rule is switched on.
    if (found == config->comfortPointSettings.end()) {
        isUsable = enabled = false;
        return Log::ErrorFormat("{0} has no entry in comfortPointSettings and stays off", name);
    }
    // Copied before ReadParameters runs, which can then look up its values through
    // GetConfigurationByKey.
    settings = *found;
    isUsable = ReadParameters();
}

std::optional<std::string> BasePoints::GetConfigurationByKey(std::string_view key) const {
    auto found = std::ranges::find(settings.data, key, &ComfortPointSetting::KeyValuePair::key);
    return found != settings.data.end() ? std::optional(found->value) : std::nullopt;
}

void BasePoints::Init() {
    Log::InfoFormat("<color=olive> {0} Init </color>", GetClass().Name());
    Enable(settings.enabled);
}

void BasePoints::EnableForLesson(bool teaches) {
    Enable(teaches);
    // Set after Enable, which clears it.
    onlyTells = teaches;
}

void BasePoints::Enable(bool enable) {
    onlyTells = false;
    Pause(enable);
    // The old subscriptions go before OnEnabled adds new ones, or a rule enabled twice would hear
    // each event twice.
    listening.clear();
    Reset();
    if (enabled) OnEnabled();
}

// Clears the rule's own counts and times; the totals of all rules stay as they are.
void BasePoints::Reset() {
    rewards.Clear();
    penalties.Clear();
    Log::InfoFormat("<color=olive> {0} Reset </color>", GetClass().Name());
}

void BasePoints::Account::Clear() {
    counter = 0;
    times.Clear();
    own->SetValue(0);
}

bool BasePoints::CheckVIPPass() const {
    return Moment::isOpenWorld && Gameplay::VIPPass::Instance().IsActive();
}

int BasePoints::IncreasePoints(float multiplier) {
    if (!IsDue(rewards, settings.minRewardInterval)) return 0;
    // The fraction is cut off: 5 times 0.5 gives 2. At 0 nothing is shown, but Book still counts
    // the entry and the interval starts.
    int points = int(BaseRewardValue() * multiplier);
    if (points > 0) ShowMessage("PositivePoints", points, PraiseTextKey());
    if (onlyTells) points = 0;
    Book(rewards, points);
    Log::InfoFormat("<color=olive> {0} IncreasePoints, value: {1}</color>", GetClass().Name(), points);
    return points;
}

int BasePoints::Penalize(float exactPoints) {
    // Under the pass a fault is neither shown nor counted, and it starts no interval.
    if (!IsDue(penalties, settings.minPenaltyInterval) || CheckVIPPass()) return 0;
    int points = int(exactPoints);
    if (points > 0) ShowMessage("NegativePoints", -points, settings.messageIncorrectTextKey);
    if (points > 0 && !settings.messageHeaderKey.empty()) FaultTold.Raise(settings.messageHeaderKey);
    // Dropped only after the telling, so a lesson shows the fault and keeps to the interval but
    // takes nothing.
    if (onlyTells) points = 0;
    Book(penalties, points);
    Log::InfoFormat("<color=olive> {0} DecreasePoints, value: {1}</color>", GetClass().Name(), points);
    return points;
}

void BasePoints::ForgetWhatIsAhead() {
    for (Account* account : {&rewards, &penalties}) account->times.RemoveToTime(time->Value());
}

bool BasePoints::IsDue(const Account& account, float interval) const {
    const bool isHeld = Moment::isCarPaused || IsTimeRunningBack();
    if (!enabled || isHeld || ResetCarPosition::IsInTheAir()) return false;
    // With an interval of 3 and the last entry at 12, the next is due after 15, not at 15 itself.
    return time->Value() > account.times.GetValue(time->Value()) + interval;
}

void BasePoints::Book(Account& account, int points) {
    ++account.counter;
    ForgetWhatIsAhead(); // a change of car sets the clock back
    account.times.Track(time->Value(), time->Value(), longestRewind);
    account.own->SetValue(account.own->Value() + points);
    // The shared total comes last: ComfortPoints reacts to its change, and by then the rule's own
    // total is up to date.
    account.total->SetValue(account.total->Value() + points);
}

// The kind names the sound too.
void BasePoints::ShowMessage(const char* kind, int points, const std::string& textKey) {
    // Without a header there is neither message nor sound.
    if (settings.messageHeaderKey.empty()) return;
    auto message = Make<MessagePoints>();
    if (!onlyTells) message->points = ToText(points);
    message->SetHeader(settings.messageHeaderKey);
    message->SetText(textKey, points < 0 ? FaultDetails() : MessageBase::Strings());
    if (!settings.messageIconPath.empty()) message->symbol = resources.Load<Sprite>(settings.messageIconPath);

    Handle<MessagesWindow> window = MessagesWindow::Init();
    window->ClearMessagesInQueue(kind); // or a row of knocks is still told long after
    window->DisplayMessage(kind, message);
    constexpr double faultPause = 10; // seconds, or speeding buzzes without end
    // A fault that sounds at 40 silences those before 50; they still show their message and do not
    // lengthen the pause. Rewards are not held back.
    if (points < 0 && GameTime() < faultHeardAt + faultPause) return;
    if (points < 0) faultHeardAt = GameTime();
    Core::Audio()->Play(kind);
}

} // namespace Lotmark
