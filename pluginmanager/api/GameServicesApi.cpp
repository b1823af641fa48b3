/*
 * Forwards static calls for game services and statistics to the PlatformServices of the current
 * PlatformPluginManager. A call asks PlatformServices::Running() for the pointer each time and
 * keeps nothing between calls, so it follows the manager as it comes and goes. Running() gives
 * null when there is no manager: actions are then dropped without a log line, and questions get
 * false or an empty string. GetGameCenterID and DisplayGameCenterIcon take other routes and have
 * their own rules. Arguments are passed on unchanged, with no check or conversion here.
 */
#include "pluginmanager/api/GameServicesApi.h"

#include "engine/device/Device.h"
#include "engine/device/SocialPlatform.h"
#include "pluginmanager/api/PlatformServices.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"

namespace PM {

using namespace engine;

// Without a manager the request is dropped, not queued, so a login asked for too early has to be
// asked for again.
void GameServicesApi::GameCenterLogIn() {
    if (PlatformServices* services = PlatformServices::Running()) services->GameCenterLogIn();
}

// Nothing is remembered here about the login; the signed-in state is asked from the services each
// time.
void GameServicesApi::GameCenterLogOut() {
    if (PlatformServices* services = PlatformServices::Running()) services->GameCenterLogOut();
}

// False can mean either that the player is signed out or that no manager exists yet. The null test
// comes first, so the services are never called through a null pointer.
bool GameServicesApi::GameCenterIsSignedIn() {
    PlatformServices* services = PlatformServices::Running();
    return services && services->GameCenterIsSignedIn();
}

// An empty name is the answer without a manager, so callers should be ready to show something else
// in its place.
std::string GameServicesApi::GetGameCenterPlayerName() {
    PlatformServices* services = PlatformServices::Running();
    return services ? services->GetGameCenterPlayerName() : "";
}

// Asks the device's SocialPlatform directly and not PlatformServices, so this call doesn't depend
// on a manager, unlike GetGameCenterPlayerName.
std::string GameServicesApi::GetGameCenterID() {
    return Device::Get<SocialPlatform>().PlayerId();
}

// The answer comes from the main parameters, not from PlatformServices. The left side of the ||
// gives true when there is no manager, and it also keeps the right side from using an empty
// handle. With a manager, mainParameters must already be set, because it is used without a test.
bool GameServicesApi::DisplayGameCenterIcon() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return !platform || platform->mainParameters->DisplayGameCenterIcon();
}

// Returns nothing, and without a manager no request is made, so a caller should not wait for an
// answer without a time limit.
void GameServicesApi::FetchGameCenterVerificationSignature() {
    if (PlatformServices* services = PlatformServices::Running())
        services->FetchGameCenterVerificationSignature();
}

// Opens one board by its key; ShowLeaderboards takes no key.
void GameServicesApi::ShowLeaderboard(const std::string& leaderboardId, LeaderboardTimeScope timeScope) {
    if (PlatformServices* services = PlatformServices::Running())
        services->ShowLeaderboard(leaderboardId, timeScope);
}

void GameServicesApi::ShowLeaderboards(LeaderboardTimeScope timeScope) {
    if (PlatformServices* services = PlatformServices::Running()) services->ShowLeaderboards(timeScope);
}

// A score reported without a manager is lost, since nothing here stores it for a later try. Code
// that must not lose scores has to keep them itself.
void GameServicesApi::ReportScore(int score, const std::string& leaderboardId) {
    if (PlatformServices* services = PlatformServices::Running()) services->ReportScore(score, leaderboardId);
}

// The rank is not returned, so the caller has to be listening for the answer before it asks.
void GameServicesApi::GetWorldRank(const std::string& leaderboardId) {
    if (PlatformServices* services = PlatformServices::Running()) services->GetWorldRank(leaderboardId);
}

// Like GetWorldRank this starts a request and returns no score, but it is also limited by the time
// scope.
void GameServicesApi::GetLeaderboardBestScore(const std::string& leaderboardId,
                                              LeaderboardTimeScope timeScope) {
    if (PlatformServices* services = PlatformServices::Running())
        services->GetLeaderboardBestScore(leaderboardId, timeScope);
}

void GameServicesApi::ShowAchievements() {
    if (PlatformServices* services = PlatformServices::Running()) services->ShowAchievements();
}

// False also covers the case without a manager, so it doesn't prove that the achievement is still
// open.
bool GameServicesApi::IsAchievementReached(const std::string& achievementId) {
    PlatformServices* services = PlatformServices::Running();
    return services && services->IsAchievementReached(achievementId);
}

// The percent goes on as given: it is neither clamped nor scaled here, so 50.0f reaches the
// services as 50.0f.
void GameServicesApi::ReportAchievement(const std::string& achievementId, float percent) {
    if (PlatformServices* services = PlatformServices::Running())
        services->ReportAchievement(achievementId, percent);
}

// Takes a whole step in place of a percent. No conversion is made between the two, so the calls
// can't stand in for each other.
void GameServicesApi::ReportAchievementStep(const std::string& achievementId, int step) {
    if (PlatformServices* services = PlatformServices::Running())
        services->ReportAchievementStep(achievementId, step);
}

// Goes straight to the services without asking the player, so any question has to come before this
// call.
void GameServicesApi::ResetAchievements() {
    if (PlatformServices* services = PlatformServices::Running()) services->ResetAchievements();
}

void GameServicesApi::CheckCloudSaves() {
    if (PlatformServices* services = PlatformServices::Running()) services->CheckCloudSaves();
}

void GameServicesApi::ShowSelectUI() {
    if (PlatformServices* services = PlatformServices::Running()) services->ShowSelectUI();
}

// Calls the services' own two-argument overload; it doesn't pass an empty picture to the other
// one.
void GameServicesApi::SaveGame(const std::string& fileName, const Bytes& data) {
    if (PlatformServices* services = PlatformServices::Running()) services->SaveGame(fileName, data);
}

// Both byte buffers are taken by reference, so this layer makes no copy of what may be large data.
void GameServicesApi::SaveGame(const std::string& fileName, const Bytes& data, const Bytes& picture) {
    if (PlatformServices* services = PlatformServices::Running()) services->SaveGame(fileName, data, picture);
}

// There is no result, so the caller can't tell from the call itself whether a saved game was
// removed.
void GameServicesApi::DeleteGame(const std::string& fileName) {
    if (PlatformServices* services = PlatformServices::Running()) services->DeleteGame(fileName);
}

// The bytes are not returned, and without a manager the load never starts.
void GameServicesApi::LoadGameData(const std::string& fileName) {
    if (PlatformServices* services = PlatformServices::Running()) services->LoadGameData(fileName);
}

void GameServicesApi::LogEvent(const std::string& eventName, const TextMap& parameters) {
    if (PlatformServices* services = PlatformServices::Running()) services->LogEvent(eventName, parameters);
}

void GameServicesApi::LogGAEvent(const Texts& parameters) {
    if (PlatformServices* services = PlatformServices::Running()) services->LogGAEvent(parameters);
}

// The value has an overload of its own, so an event without a value stays different from one whose
// value is 0.
void GameServicesApi::LogGAEvent(const Texts& parameters, float value) {
    if (PlatformServices* services = PlatformServices::Running()) services->LogGAEvent(parameters, value);
}

void GameServicesApi::LogGAProgressionEvent(ProgressionStatus status, const std::string& progression1,
                                            const std::string& progression2,
                                            const std::string& progression3) {
    if (PlatformServices* services = PlatformServices::Running())
        services->LogGAProgressionEvent(status, progression1, progression2, progression3);
}

// As with LogGAEvent, the score chooses the overload: leaving it out is not the same as reporting
// a score of 0.
void GameServicesApi::LogGAProgressionEvent(ProgressionStatus status, const std::string& progression1,
                                            const std::string& progression2, const std::string& progression3,
                                            int score) {
    if (PlatformServices* services = PlatformServices::Running())
        services->LogGAProgressionEvent(status, progression1, progression2, progression3, score);
}

// Currency, itemType and itemId are all strings, so the compiler won't notice if two of them are
// swapped. The order is currency, amount, item type, item id.
void GameServicesApi::LogGAResourcessEvent(ResourceFlowType flowType, const std::string& currency, int amount,
                                           const std::string& itemType, const std::string& itemId) {
    if (PlatformServices* services = PlatformServices::Running())
        services->LogGAResourcessEvent(flowType, currency, amount, itemType, itemId);
}

// The amount is a whole number and goes on unscaled, so the caller must already have it in the
// unit that the services expect.
void GameServicesApi::LogGABusinessEvent(const std::string& currency, int amount, const std::string& itemType,
                                         const std::string& itemId, const std::string& cartType,
                                         const std::string& receipt) {
    if (PlatformServices* services = PlatformServices::Running())
        services->LogGABusinessEvent(currency, amount, itemType, itemId, cartType, receipt);
}

// Has the same arguments as LogGABusinessEvent, in the same order, with the signature added at the
// end.
void GameServicesApi::LogGABusinessEventAndroid(const std::string& currency, int amount,
                                                const std::string& itemType, const std::string& itemId,
                                                const std::string& cartType, const std::string& receipt,
                                                const std::string& signature) {
    if (PlatformServices* services = PlatformServices::Running())
        services->LogGABusinessEventAndroid(currency, amount, itemType, itemId, cartType, receipt, signature);
}

// The value is not stored here. If it is set before a manager exists it is lost and has to be set
// again, which also holds for the other two dimensions.
void GameServicesApi::SetGADimension1(GADimensionDef1 value) {
    if (PlatformServices* services = PlatformServices::Running()) services->SetGADimension1(value);
}

void GameServicesApi::SetGADimension2(GADimensionDef2 value) {
    if (PlatformServices* services = PlatformServices::Running()) services->SetGADimension2(value);
}

void GameServicesApi::SetGADimension3(GADimensionDef3 value) {
    if (PlatformServices* services = PlatformServices::Running()) services->SetGADimension3(value);
}

void GameServicesApi::LogFiksuEvent(const std::string& eventName) {
    if (PlatformServices* services = PlatformServices::Running()) services->LogFiksuEvent(eventName);
}

void GameServicesApi::SendView(const std::string& appScreen) {
    if (PlatformServices* services = PlatformServices::Running()) services->SendView(appScreen);
}

void GameServicesApi::SendEvent(const std::string& category, const std::string& action,
                                const std::string& label) {
    if (PlatformServices* services = PlatformServices::Running())
        services->SendEvent(category, action, label);
}

// The longer form adds a number and one key with its text; all three must be given together, since
// none has a default.
void GameServicesApi::SendEvent(const std::string& category, const std::string& action,
                                const std::string& label, std::int64_t value, const std::string& key,
                                const std::string& text) {
    if (PlatformServices* services = PlatformServices::Running())
        services->SendEvent(category, action, label, value, key, text);
}

void GameServicesApi::SendTiming(const std::string& category, std::int64_t intervalInMilliseconds) {
    if (PlatformServices* services = PlatformServices::Running())
        services->SendTiming(category, intervalInMilliseconds);
}

// Keys set here are cleared one at a time with ClearKey, by the same key.
void GameServicesApi::SetKey(const std::string& key, const std::string& value) {
    if (PlatformServices* services = PlatformServices::Running()) services->SetKey(key, value);
}

void GameServicesApi::ClearKey(const std::string& key) {
    if (PlatformServices* services = PlatformServices::Running()) services->ClearKey(key);
}

void GameServicesApi::EnableAdvertisingIdCollection() {
    if (PlatformServices* services = PlatformServices::Running()) services->EnableAdvertisingIdCollection();
}

void GameServicesApi::SetDryRun(bool mode) {
    if (PlatformServices* services = PlatformServices::Running()) services->SetDryRun(mode);
}

// Revenue, tax and shipping are three floats in a row, so a wrong order compiles without
// complaint.
void GameServicesApi::CreateTransaction(const std::string& transactionId, const std::string& affiliation,
                                        float revenue, float tax, float shipping,
                                        const std::string& currencyCode) {
    if (PlatformServices* services = PlatformServices::Running())
        services->CreateTransaction(transactionId, affiliation, revenue, tax, shipping, currencyCode);
}

// Takes a transactionId as CreateTransaction does, and the same id ties an item to its purchase.
// The price and the quantity are passed on separately and not multiplied.
void GameServicesApi::CreateItem(const std::string& transactionId, const std::string& name,
                                 const std::string& sku, const std::string& category, float price,
                                 int quantity, const std::string& currencyCode) {
    if (PlatformServices* services = PlatformServices::Running())
        services->CreateItem(transactionId, name, sku, category, price, quantity, currencyCode);
}

} // namespace PM
