#pragma once

#include "pluginmanager/common/Types.h"

namespace PM {

// All that the plug-in manager tells, for anybody to follow, also before it exists. The platform manager and
// its partners raise these events on the main thread; there are no others behind them.
class PluginManagerEvents {
public:
    using Event = engine::Event<>;
    using TextEvent = engine::Event<const std::string&>;
    using TwoTextsEvent = engine::Event<const std::string&, const std::string&>;
    using ThreeTextsEvent = engine::Event<const std::string&, const std::string&, const std::string&>;

    // The application
    inline static Event PluginManagerIsReadyEvent; // once
    inline static Event BackFromBackgroundEvent;
    inline static Event PluginManagerMakePauseEvent;
    inline static TextEvent StartWithShortcutItemEvent;
    inline static TextEvent OpenUrlEvent; // a link that led here
    // Those of the asked apps that are installed.
    inline static engine::Event<const Texts&> CheckAppsInstalledEvent;

    // Interstitials. Each "will show" is followed by exactly one "end" or "fail"; texts are the providers'
    // tags.
    inline static Event InterstitialWillShowEvent;
    inline static Event AdFailEvent;
    inline static Event EndOfAdEvent;
    inline static TextEvent InterstitialRequestedEvent;
    inline static TextEvent InterstitialAvailableEvent;
    inline static TextEvent InterstitialDisplayedEvent;
    inline static TextEvent InterstitialClickedEvent;

    // Rewarded videos; texts are the providers' tags
    inline static TextEvent VideoWillShowEvent;
    inline static TextEvent VideoRequestedEvent;
    inline static TextEvent VideoAvailableEvent;
    inline static TextEvent VideoDisplayedEvent;
    inline static TextEvent VideoClickedEvent;
    inline static engine::Event<int> VideoWatchedWithSuccessEvent; // the amount that the network names
    inline static Event FailWhileWatchingVideoEvent;
    inline static Event VideoWatchingCancelledEvent;

    // Offer walls, with points
    inline static Event FailWhileShowingOfferWallEvent;
    inline static engine::Event<int> EarnPointsByOfferWallEvent;
    // Of the provider with this tag.
    inline static engine::Event<int, const std::string&> GetOfferWallPointsEvent;
    inline static engine::Event<int> GetAllOfferWallPointsEvent;
    inline static Event FailToGetOfferWallPointsEvent;

    // Something of a partner covers the screen
    inline static Event DisableAllTouchesEvent;
    inline static Event EnableAllTouchesEvent;

    // Questions to the player
    inline static TextEvent PopupButtonClickEvent; // the caption
    inline static Event PopupCancelledEvent;
    inline static TextEvent PromptWithOneFieldFinishedEvent;
    inline static TwoTextsEvent PromptWithTwoFieldFinishedEvent;
    inline static Event PromptCancelledEvent;
    inline static engine::Event<int> NativePopupActionEvent; // the index of the button

    // Store pages, with the app's id
    inline static TextEvent StoreIsOpenEvent;
    inline static Event StoreFailToOpenEvent;
    inline static TextEvent StoreWasClosedEvent;

    // The configuration
    inline static Event RefreshConfigSuccessEvent;
    inline static Event RefreshConfigFailEvent;

    // Icons of promoted games, with their place on the screen
    inline static engine::Event<int, int> InteractiveIconWasShownEvent;
    inline static engine::Event<int, int> InteractiveIconWasHiddenEvent;

    // Game services
    inline static Event LoginInGCSuccessfulEvent;
    inline static Event LoginInGCFailEvent;
    inline static Event LoggedOutGC;
    // Address of the public key, signature, salt, time stamp, error
    inline static engine::Event<const std::string&, const std::string&, const std::string&,
                                const std::string&, const std::string&>
        GameCenterVerificationSignatureFetched;
    inline static TextEvent GetWorldRankSuccessfulEvent;             // the rank
    inline static TwoTextsEvent GetWorldRankWithLeaderboardKeyEvent; // the same with the board's key
    inline static Event GetWorldRankFailEvent;
    inline static TextEvent GetBestRankSuccessEvent; // the score
    inline static TwoTextsEvent GetBestRankWithLeaderboardEvent;
    inline static Event GetBestRankFailEvent;

    // Saved games in the cloud
    inline static engine::Event<int> CheckCloudSuccessEvent; // how many there are
    inline static Event CheckCloudFailEvent;
    inline static engine::Event<const engine::Bytes&> LoadCloudSuccessEvent;
    inline static Event LoadCloudFailEvent;
    inline static Event SaveCloudSuccessEvent;
    inline static Event SaveCloudFailEvent;
    inline static Event DeleteCloudSuccessEvent;
    inline static Event DeleteCloudFailEvent;
    inline static TextEvent SelectCloudSuccessEvent; // the file's name
    inline static Event SelectCloudFailEvent;

    // The social network
    inline static Event FacebookIsInitializedEvent;
    inline static engine::Event<const Nembrio::Plugins::FacebookLoginResult&>
        FacebookLoginCompletedWithResultEvent;
    inline static engine::Event<const PMFacebookInfo&> FacebookLoginCompletedEvent;
    inline static Event FacebookLoginFailEvent;
    inline static Event FacebookLogoutEvent;
    inline static TextEvent FacebookUserNameDownloaded;
    inline static Event FacebookInviteCompletedEvent;
    inline static Event FacebookInviteFailEvent;
    inline static Event FacebookShareCompletedEvent;
    inline static Event FacebookShareFailEvent;
    inline static Event FacebookAppRequestCompletedEvent;
    inline static Event FacebookAppRequestFailEvent;
    // A link that nobody hears waits in FacebookDeepLinkingMessage.
    inline static TextEvent FacebookDeepLinkingEvent;

    // Notifications
    inline static engine::Event<const ValueMap&> LaunchAfterLocalNotificationEvent;
    inline static Event LaunchAfterRemoteNotificationEvent;
    inline static engine::Event<const ValueMap&> LaunchAfterRemoteNotificationWithParamsEvent;
    inline static TwoTextsEvent ReceivePushEvent;             // as JSON, and when it came
    inline static ThreeTextsEvent ReceivePushWithParamsEvent; // the message, additional data, the type

    // Codes that bring a reward
    inline static engine::Event<const std::string&, int> GetRewardSuccessEvent; // what, and how much
    inline static TextEvent FailToGetRewardEvent;                               // why

    // For partners that the game does not have yet.
    inline static Event RateThisAppSuccessEvent;
    inline static Event RateThisAppFailEvent;
    inline static Event RateThisAppWasOpenEvent;
    inline static TextEvent ThumbnailReadyAtFilePathEvent;
    inline static Event ThumbnailLoadErrorEvent;
    inline static engine::Event<engine::Handle<engine::Texture>> ThumbnailLoadSuccessEvent;
    inline static Event StartRecordingVideoEvent;
    inline static Event StopRecordingVideoEvent;
};

} // namespace PM
