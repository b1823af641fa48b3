/*
 * Reads one sequence entry into a tag and its markers, and keeps track of its showings. The
 * constructor splits the text and ReadMarkers interprets what follows the tag. LimitReached is
 * asked before a showing and AdShowed is told after it; both rely on IsNewDay, which keeps the
 * date in the preferences. Showings are also added up in the AdPlacement that the entries of one
 * sequence share.
 */
#include "pluginmanager/config/Ad.h"

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Preferences.h"
#include "pluginmanager/common/Numbers.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

namespace {

constexpr std::string_view separators = "!@#$%^&*|?+=";

int entriesMade = 0;
std::set<std::string, std::less<>> usedTags;

void NoteTag(const std::string& tag) {
    if (!tag.empty() && usedTags.insert(tag).second) PMLogger::Info([&] { return "USED TAG == " + tag; });
}

// The values behind each of these markers, in order.
Texts ValuesOf(char marker, std::string_view markers) {
    Texts values;
    for (std::size_t at = markers.find(marker); at != std::string_view::npos;
         at = markers.find(marker, at + 1)) {
        // Behind the last value there may be no separator: end is then npos, and substr stops at
        // the end of the text. "&LB&MC*3" gives LB and MC for '&'.
        std::size_t end = markers.find_first_of(separators, at + 1);
        values.emplace_back(markers.substr(at + 1, end - at - 1));
    }
    return values;
}

} // namespace

Ad::Ad(std::string_view text, std::shared_ptr<AdPlacement> itsPlacement) : id(entriesMade++) {
    std::size_t end = std::min(text.find_first_of(separators), text.size());
    name = text.substr(0, end);
    params = text.substr(end);
    if (!EqualsIgnoringCase(name, "Empty")) placement = std::move(itsPlacement);
    ReadMarkers();
    NoteTag(name);
}

void Ad::ReadMarkers() {
    alwaysMoreGames = params.find('$') != std::string::npos;
    alternative = ValuesOf('&', params);
    if (Texts values = ValuesOf('@', params); !values.empty()) location = values.front();
    if (Texts values = ValuesOf('*', params); !values.empty()) {
        // "*3" sets a limit of 3; a value that is no number sets none and marks the entry as
        // forever.
        dayLimit = ParseInt(values.front());
        forever = !dayLimit;
    }
    if (Texts values = ValuesOf('%', params); !values.empty()) {
        float percent = NumberIn(values.front()).value_or(0);
        percentage = percent >= 0 && percent <= 100 ? percent / 100 : 0;
    }
    if (Texts values = ValuesOf('#', params); !values.empty())
        priority = ParseInt(values.front()).value_or(forced);
}

const std::string& Ad::Variant() const {
    static const AdPlacement none;
    return placement ? placement->variant : none.variant;
}

void Ad::SetPriority(int newPriority) {
    if (priority == forced && newPriority == unordered) {
        priority = newPriority;
        return;
    }
    PMLogger::Info([&] {
        return "PM Ad class: impossible to change priority from " + ToText(priority) + " to " +
               ToText(newPriority);
    });
}

// True once a day, also when the game was closed meanwhile.
bool Ad::IsNewDay() {
    DateTime today = Clock::LocalNow();
    std::string key = "PM_SEQ_" + ToText(id);
    bool isNew = false;
    for (auto [part, number] :
         {std::pair("_Y", today.Year()), std::pair("_M", today.Month()), std::pair("_D", today.Day())}) {
        // There is no early exit at the first difference: from 31 January to 1 February month and
        // day both change, and a day left unstored would make the next call report a new day
        // again.
        if (preferences.GetInt(key + part, -1) == number) continue;
        preferences.SetInt(key + part, number);
        isNew = true;
    }
    return isNew;
}

bool Ad::LimitReached() {
    if (!dayLimit) return false;
    // IsNewDay is true for one call a day only, so whoever gets that answer must start the count
    // anew.
    if (IsNewDay()) shownToday = 0;
    return shownToday >= *dayLimit;
}

void Ad::AdShowed() {
    // SortByPriorities takes entries with this mark out of the queue, so a forced one does not
    // come round again.
    if (priority == forced) priority = wasForced;
    if (dayLimit) shownToday = IsNewDay() ? 1 : shownToday + 1;
    if (placement) ++placement->impressions;
}

void Ad::Clear() {
    name.clear();
    location.clear();
    alternative.clear();
    params.clear();
}

const std::set<std::string, std::less<>>& Ad::UsedTags() {
    return usedTags;
}

} // namespace PM
