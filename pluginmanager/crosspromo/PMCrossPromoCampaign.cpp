/*
 * Keeps the promoted games of one location sorted by priority and picks the next one to show. The
 * constructor reads the rows and Add puts each game in its place; GetNextApp relies on that order
 * to stop at the first priority level that has a candidate. It draws one keyword per question and
 * leaves it in the chosen game, where WasDisplayed later reports to it. CanShow checks a choice
 * made earlier without drawing anything.
 */
#include "pluginmanager/crosspromo/PMCrossPromoCampaign.h"

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Random.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"

namespace PM {

using namespace engine;

namespace {

// Each question takes the next keyword of its kind. Without a sequence, and for interstitials, there is none.
SharedAd DrawKeyword(PromotionKind kind) {
    using Mechanism = PMCrossPromoMechanism;
    std::shared_ptr<AdSequenceReader> sequence;
    switch (kind) {
    case PromotionKind::Interstitial: return nullptr;
    case PromotionKind::Banner: sequence = Mechanism::bannerKeywordsSequence; break;
    // Screen ads use the sequence named for interstitials, while the Interstitial kind itself goes
    // without keywords.
    case PromotionKind::ScreenAd: sequence = Mechanism::interstitialKeywordsSequence; break;
    case PromotionKind::Video:
    case PromotionKind::InterstitialVideo: sequence = Mechanism::videoKeywordsSequence; break;
    }
    return sequence ? sequence->GetNextAd() : nullptr;
}

} // namespace

PMCrossPromoCampaign::PMCrossPromoCampaign(const JsonValue& applications, const std::string& imageDomain,
                                           const std::string& trackerDomain) {
    // One try surrounds the whole loop: if the third of five rows throws, the first two games stay
    // and the last two are never read. The constructor itself still succeeds.
    try {
        if (applications.Kind() != JsonKind::List) throw std::runtime_error("its applications are no list");
        PMLogger::Info([&] { return "applicationsConfig.Count=" + ToText(applications.Items().size()); });
        for (const JsonValue& row : applications.Items()) {
            SharedApplication app = PMCrossPromoApplication::Read(row, imageDomain, trackerDomain);
            // A null is a row that asks not to be shown; it is skipped and reading goes on.
            if (app) Add(std::move(app));
        }
    } catch (const std::exception& error) {
        LogWarning("Exception while parsing campaign: " + std::string(error.what()));
    }
}

// Behind all of the same priority.
void PMCrossPromoCampaign::Add(SharedApplication app) {
    // Taken before the insertion, so it counts games in the order they were accepted and not their
    // place in the queue. CanShow uses it to recognise a game.
    app->id = int(queue.size());
    // Needs a queue in ascending order and keeps it so: a new 2 goes into 1, 2, 2, 3 just before
    // the 3.
    auto place = std::ranges::upper_bound(queue, app->Priority(), {}, &PMCrossPromoApplication::Priority);
    queue.insert(place, std::move(app));
}

SharedApplication PMCrossPromoCampaign::GetNextApp(PromotionKind kind, const std::string& lastAppId) {
    PMLogger::Info("PMCrossPromoMechanism :: GetNextApp");
    // Checked before the draw, so an empty campaign uses up no keyword. A campaign whose games are
    // all ruled out does use one.
    if (queue.empty()) return nullptr;
    SharedAd keyword = DrawKeyword(kind);
    std::vector<SharedApplication> equals;
    int level = -1; // all priorities below it are the same
    for (const SharedApplication& app : queue) {
        bool mayBeShown = app->Has(kind) && !app->IsInstalled() && app->HasStarted() &&
                          app->CanBeDisplayed() && app->AppId() != lastAppId &&
                          (!keyword || app->AnswersTo(keyword->Name()));
        if (!mayBeShown) continue;
        // With priorities 1, 2, 2, 3 and the 1 not showable, both 2s are collected and the 3 ends
        // the search.
        if (app->Priority() > level && !equals.empty()) break;
        level = std::max(level, app->Priority());
        equals.push_back(app);
    }
    if (equals.empty()) return nullptr;
    SharedApplication chosen = equals[std::size_t(Random::Shared().Range(0, int(equals.size())))];
    // Overwritten even with null, so that no keyword of an earlier choice is credited.
    chosen->lastKeyword = keyword;
    return chosen;
}

std::optional<Promotion> PMCrossPromoCampaign::GetNext(PromotionKind kind, const std::string& lastAppId) {
    SharedApplication app = GetNextApp(kind, lastAppId);
    if (!app) return std::nullopt;
    // value() relies on Has(kind) having been true in GetNextApp. That holds for picture kinds
    // only: for the video kinds Has looks at videos, GetCreative finds no creative, and value()
    // would throw.
    return Promotion{app, app->GetCreative(kind).value()};
}

bool PMCrossPromoCampaign::CanShow(const Promotion& promotion) const {
    const PMCrossPromoApplication& app = *promotion.app;
    // Compares id and app id rather than pointers, so a promotion from another campaign object
    // with the same game at the same count is accepted as well.
    bool isOurs = std::ranges::any_of(queue, [&](const SharedApplication& own) {
        return own->id == app.id && own->AppId() == app.AppId();
    });
    return isOurs && !app.IsInstalled() && app.HasPicture(promotion.creative);
}

} // namespace PM
