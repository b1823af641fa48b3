/*
 * Turns one row of a campaign's document into a promoted game and then answers what that game can
 * show and whether it may be shown now. Read fills the fields once, handing each creative to
 * CreativeRow and the optional extras to ReadExtras; what can't be read is thrown to the caller.
 * Pictures are not fixed at that time: CreativesFor asks each row again with the current screen
 * size, and Has, GetCreative, Refit and HasPicture build on its answer. CanBeDisplayed and
 * WasDisplayed share one stored date under DisplayKey, so a game's rest begins only when
 * WasDisplayed is called.
 */
#include "pluginmanager/crosspromo/PMCrossPromoApplication.h"

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/render/Screen.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Numbers.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMUtils.h"
#include "pluginmanager/crosspromo/Chances.h"
#include "pluginmanager/crosspromo/PMCrossPromoPlayableDataCollection.h"

namespace PM {

using namespace engine;

namespace {

// None comes back only for an empty list: when the draw itself yields nothing, the first item
// stands in. Has and GetCreative agree because of this.
template <class T>
std::optional<T> ByChance(const std::vector<T>& items) {
    if (items.empty()) return std::nullopt;
    const T* drawn = DrawByChance(items, 1);
    return drawn ? *drawn : items.front();
}

// 1 always, 2 once an hour, 3 once a day, -n once in n seconds.
std::optional<double> RestOf(int frequency) {
    if (frequency == 2) return 3600;
    if (frequency == 3) return 86400;
    if (frequency < 0) return -double(frequency);
    // 0 and unlisted positive numbers such as 4 end here as well and mean no rest, while -30 gave
    // 30 seconds above.
    return std::nullopt;
}

// "a, b,,a" becomes the two keywords "a" and "b": parts are trimmed, empty ones dropped, and the
// set swallows duplicates.
std::set<std::string> KeywordsOf(const std::string& text) {
    std::set<std::string> keywords;
    for (const std::string& part : Split(text, ",", EmptyParts::Drop)) keywords.emplace(Trim(part));
    return keywords;
}

// A missing entry is a plain 0, but one that is there and can't be parsed throws, which also gives
// up the row it belongs to.
int IntOf(const JsonValue& object, std::string_view name) {
    if (!object.Has(name)) return 0;
    if (std::optional<int> number = ParseInt(object[name].Text())) return *number;
    throw std::runtime_error("\"" + std::string(name) + "\" is no number");
}

// The number is returned as written; scaling is left to the caller.
float ChanceOf(const JsonValue& object) {
    if (!object.Has("chance")) return 0;
    if (std::optional<float> chance = NumberIn(object["chance"].Text())) return *chance;
    throw std::runtime_error("\"chance\" is no number");
}

// The document gives the chance in percent, so 25 becomes 0.25. Without an entry it is 0, not the
// default of 1 that the struct has.
PMCrossPromoVideoData ReadVideo(const JsonValue& item) {
    return {.chance = ChanceOf(item) / 100,
            .videoUrl = item["videoURL"].Text(),
            .videoDuration = IntOf(item, "videoDuration"),
            .videoExitTime = IntOf(item, "videoExitTime"),
            .loop = item["loop"].Text()};
}

PMCrossPromoPlayableData ReadPlayable(const JsonValue& item) {
    return {.chance = ChanceOf(item), .playableUrl = item["playableURL"].Text()};
}

// The list is the value of an object's last entry, whatever that is called.
template <class T>
std::vector<T> ReadList(const JsonValue& holder, T (*read)(const JsonValue&)) {
    std::vector<T> list;
    // back() below needs at least one member.
    if (holder.Members().empty()) return list;
    for (const JsonValue& item : holder.Members().back().second.Items()) list.push_back(read(item));
    return list;
}

} // namespace

SharedApplication PMCrossPromoApplication::Read(const JsonValue& row, const std::string& imageDomain,
                                                const std::string& trackerDomain) {
    std::size_t count = row.Items().size();
    if (count < 6) return nullptr;
    // Places past the end read as an empty text, so the later columns can be asked for without a
    // check of their own. Only the first six are required.
    auto text = [&](std::size_t place) { return place < count ? row[place].Text() : ""; };
    auto app = std::make_shared<PMCrossPromoApplication>();
    app->appId = text(0);
    if (row[1].Kind() != JsonKind::List)
        throw std::runtime_error("the creatives of " + app->appId + " are no list");
    // The place passed on counts skipped rows too. If the second of three has an unknown type, the
    // remaining ids are "1" and "3", still the positions in the document.
    for (std::size_t i = 0; i < row[1].Items().size(); ++i) {
        if (std::optional<CreativeRow> creative = CreativeRow::Read(row[1][i], i + 1, imageDomain))
            app->creatives.push_back(std::move(*creative));
    }
    // Any number but 0 hides the game. The creatives are read before this, so a broken one throws
    // even for a hidden game.
    if (ParseInt(text(2)).value_or(0) != 0) return nullptr;
    app->priority = ParseInt(text(3)).value_or(0);
    // A start that can't be parsed becomes the present moment, so HasStarted is true from then on
    // unless the clock is set back.
    app->startTime = ParseDateTime(text(4), ZoneOfResult::Local).value_or(Clock::LocalNow());
    app->restSeconds = RestOf(ParseInt(text(5)).value_or(1));
    // The domain is put in front only if the column exists; otherwise the link stays empty.
    if (count > 6) app->trackingLink = trackerDomain + text(6);
    app->link = text(7);
    // No column or a none value leaves the keywords unset, and the game answers to all. An empty
    // text gives an empty set instead, and the game then answers to no keyword.
    if (count > 8 && !row[8].IsNone()) app->keywords = KeywordsOf(text(8));
    if (count > 9) app->ReadExtras(row[9]);
    return app;
}

void PMCrossPromoApplication::ReadExtras(const JsonValue& extras) {
    using Playables = PMCrossPromoPlayableDataCollection;
    if (extras.Kind() != JsonKind::Object)
        throw std::runtime_error("the last element of " + appId + " is no object");
    // Entries with other names are passed over. The video lists belong to this game, but the
    // playable lists are static: a game read later that has such an entry replaces them for
    // everyone.
    for (const auto& [name, holder] : extras.Members()) {
        if (name == "videoAds") videoAds = ReadList(holder, ReadVideo);
        if (name == "interstitialVideoAds") interstitialVideoAds = ReadList(holder, ReadVideo);
        if (name == "playableAds_inter") Playables::interstitials = ReadList(holder, ReadPlayable);
        if (name == "playableAds_video") Playables::videos = ReadList(holder, ReadPlayable);
    }
}

bool PMCrossPromoApplication::AnswersTo(const std::string& keyword) const {
    return !keywords || keywords->contains(keyword);
}

bool PMCrossPromoApplication::HasStarted() const {
    return Clock::LocalNow() >= startTime;
}

bool PMCrossPromoApplication::IsInstalled() const {
    return PluginManager::AppIsInstalled(appId);
}

// Worked out anew at each call, so a turned or resized screen changes the result. A creative
// without a fitting picture is left out.
std::vector<PMCrossPromoCreative> PMCrossPromoApplication::CreativesFor(PromotionKind kind) const {
    std::vector<PMCrossPromoCreative> fitting;
    for (const CreativeRow& row : creatives) {
        std::optional<PMCrossPromoCreative> creative = row.For({Screen::Width(), Screen::Height()});
        if (creative && creative->Kind() == kind) fitting.push_back(std::move(*creative));
    }
    return fitting;
}

// Every kind except Video gets the interstitial list, so callers must make sure first that a video
// kind is meant, as Has does. The reference lives only as long as this game.
const std::vector<PMCrossPromoVideoData>& PMCrossPromoApplication::VideosFor(PromotionKind kind) const {
    return kind == PromotionKind::Video ? videoAds : interstitialVideoAds;
}

bool PMCrossPromoApplication::Has(PromotionKind kind) const {
    bool isVideo = kind == PromotionKind::Video || kind == PromotionKind::InterstitialVideo;
    return isVideo ? !VideosFor(kind).empty() : !CreativesFor(kind).empty();
}

std::optional<PMCrossPromoCreative> PMCrossPromoApplication::GetCreative(PromotionKind kind) const {
    // ByChance copies what it draws, so the temporary list may go away afterwards.
    std::optional<PMCrossPromoCreative> chosen = ByChance(CreativesFor(kind));
    if (chosen)
        PMLogger::Info([&] { return "PMCrossPromoApplication :: SHOWING :: creatives=" + chosen->id; });
    return chosen;
}

std::optional<PMCrossPromoVideoData> PMCrossPromoApplication::GetVideo(PromotionKind kind) const {
    return ByChance(VideosFor(kind));
}

// Looks the creative up by its id, which doesn't depend on the screen, so the result may carry
// another link. None when no picture fits any more.
std::optional<PMCrossPromoCreative>
PMCrossPromoApplication::Refit(const PMCrossPromoCreative& creative) const {
    std::vector<PMCrossPromoCreative> fitting = CreativesFor(creative.Kind());
    auto found = std::ranges::find(fitting, creative.id, &PMCrossPromoCreative::id);
    return found != fitting.end() ? std::optional(*found) : std::nullopt;
}

// Compares links rather than ids: after a turn of the screen the same creative may resolve to
// another picture, and the one chosen earlier then no longer counts.
bool PMCrossPromoApplication::HasPicture(const PMCrossPromoCreative& creative) const {
    return std::ranges::any_of(CreativesFor(creative.Kind()), [&](const PMCrossPromoCreative& fitting) {
        return fitting.type == creative.type && fitting.link == creative.link;
    });
}

// The priority is part of the key, as in "PMCP_game_3". A game whose priority changes in the
// document therefore starts with a fresh record.
std::string PMCrossPromoApplication::DisplayKey() const {
    return "PMCP_" + appId + "_" + engine::ToText(priority);
}

bool PMCrossPromoApplication::CanBeDisplayed() const {
    if (!restSeconds) return true;
    // With a rest of 3600 seconds, a display 3599 seconds ago still blocks the game and one 3600
    // seconds ago does not.
    TimeSpan rest = Clock::LocalNow() - PMUtils::KestroveGetDate(DisplayKey(), {});
    return rest.TotalSeconds() >= *restSeconds;
}

void PMCrossPromoApplication::WasDisplayed() {
    // This is the keyword of the latest choice, set by GetNextApp; a choice made in between would
    // be the one that is credited.
    if (lastKeyword) lastKeyword->AdShowed();
    PMUtils::KestroveSetDate(DisplayKey(), Clock::LocalNow());
}

} // namespace PM
