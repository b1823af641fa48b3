/*
 * Declares static calls for signing in, leaderboards, achievements, cloud saves and statistics.
 * The class has no fields, so the order of calls matters only to the services behind it. Requests
 * such as GetWorldRank or LoadGameData return void, so listeners for their events should be in
 * place before the call. Functions that return a value answer at once and have a fallback for the
 * time before a manager exists.
 */
#pragma once

#include "pluginmanager/common/Types.h"

namespace PM {

// The part of PluginManager for leaderboards, achievements, saved games and statistics. Boards and
// achievements go by the keys of the local parameters. Answers are events.
class GameServicesApi {
public:
    static void GameCenterLogIn();
    static void GameCenterLogOut();
    // Also false without a manager.
    static bool GameCenterIsSignedIn();
    static std::string GetGameCenterPlayerName();
    // Comes from the device and not from the manager, so it can be asked for earlier than the
    // player's name.
    static std::string GetGameCenterID();
    static bool DisplayGameCenterIcon(); // true without a manager
    static void FetchGameCenterVerificationSignature();

    // Leaving out the scope means all time, here and in GetLeaderboardBestScore.
    static void ShowLeaderboard(const std::string& leaderboardId,
                                LeaderboardTimeScope timeScope = LeaderboardTimeScope::All);
    // The scope has no default here, unlike in ShowLeaderboard, so it must be given.
    static void ShowLeaderboards(LeaderboardTimeScope timeScope);
    // The score comes first and the board second, the reverse of the achievement calls, which
    // begin with the id.
    static void ReportScore(int score, const std::string& leaderboardId);
    static void GetWorldRank(const std::string& leaderboardId);
    static void GetLeaderboardBestScore(const std::string& leaderboardId,
                                        LeaderboardTimeScope timeScope = LeaderboardTimeScope::All);
    static void ShowAchievements();
    // Answers directly instead of by an event; false without a manager.
    static bool IsAchievementReached(const std::string& achievementId);
    static void ReportAchievement(const std::string& achievementId, float percent);
    // Counts in whole steps, where ReportAchievement takes a percent.
    static void ReportAchievementStep(const std::string& achievementId, int step);
    static void ResetAchievements();

    // Saved games in the cloud; a picture is a PNG file
    static void CheckCloudSaves();
    static void ShowSelectUI();
    static void SaveGame(const std::string& fileName, const engine::Bytes& data);
    // The data comes before the picture. Both have the same type, so swapped buffers would still
    // compile.
    static void SaveGame(const std::string& fileName, const engine::Bytes& data,
                         const engine::Bytes& picture);
    static void DeleteGame(const std::string& fileName);
    // Use the fileName that was given to SaveGame; the data doesn't come back from this call.
    static void LoadGameData(const std::string& fileName);

    // Statistics
    static void LogEvent(const std::string& eventName, const TextMap& parameters = {});
    static void LogGAEvent(const Texts& parameters);
    // A separate overload, not a default value, so that "no value" and 0 remain distinct.
    static void LogGAEvent(const Texts& parameters, float value);
    static void LogGAProgressionEvent(ProgressionStatus status, const std::string& progression1,
                                      const std::string& progression2, const std::string& progression3);
    // All three progression names must be given even when there is a score; none has a default.
    static void LogGAProgressionEvent(ProgressionStatus status, const std::string& progression1,
                                      const std::string& progression2, const std::string& progression3,
                                      int score);
    // The direction of the flow is given by flowType, apart from the amount.
    static void LogGAResourcessEvent(ResourceFlowType flowType, const std::string& currency, int amount,
                                     const std::string& itemType, const std::string& itemId);
    static void LogGABusinessEvent(const std::string& currency, int amount, const std::string& itemType,
                                   const std::string& itemId, const std::string& cartType,
                                   const std::string& receipt);
    // Differs from LogGABusinessEvent by the signature that follows the receipt.
    static void LogGABusinessEventAndroid(const std::string& currency, int amount,
                                          const std::string& itemType, const std::string& itemId,
                                          const std::string& cartType, const std::string& receipt,
                                          const std::string& signature);
    static void SetGADimension1(GADimensionDef1 value);
    static void SetGADimension2(GADimensionDef2 value);
    static void SetGADimension3(GADimensionDef3 value);
    static void LogFiksuEvent(const std::string& eventName);

    // Views and purchases, for a service that no platform has any more
    static void SendView(const std::string& appScreen);
    static void SendEvent(const std::string& category, const std::string& action, const std::string& label);
    // There is no form with just the value: a number brings the key and the text with it.
    static void SendEvent(const std::string& category, const std::string& action, const std::string& label,
                          std::int64_t value, const std::string& key, const std::string& text);
    // The interval is a 64-bit count of milliseconds, so 1.5 seconds is passed as 1500.
    static void SendTiming(const std::string& category, std::int64_t intervalInMilliseconds);
    static void SetKey(const std::string& key, const std::string& value);
    static void ClearKey(const std::string& key);
    static void EnableAdvertisingIdCollection();
    static void SetDryRun(bool mode);
    static void CreateTransaction(const std::string& transactionId, const std::string& affiliation,
                                  float revenue, float tax, float shipping, const std::string& currencyCode);
    // Give the transactionId that was used in CreateTransaction.
    static void CreateItem(const std::string& transactionId, const std::string& name, const std::string& sku,
                           const std::string& category, float price, int quantity,
                           const std::string& currencyCode);
};

} // namespace PM
