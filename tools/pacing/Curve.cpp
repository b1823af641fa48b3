/*
 * Sums up many simulated players of one sort and prints the result. The constructor lets each
 * player live through his days, then takes the middle player's figure for each measure on its own,
 * so the figures of one curve may come from different players. Table sets several curves side by
 * side, and Diary follows the one player whom Middle picks. WaysToEarn needs no players: it works
 * out Gold a minute from the economy and the measured times.
 */
#include "tools/pacing/Curve.h"

#include "engine/base/Format.h"

#include <algorithm>

namespace pacing {

using namespace engine;

namespace {

// The middle one of all; none where most have none.
std::optional<double> MiddleOf(const std::vector<Player>& players,
                               const std::function<std::optional<double>(const Player&)>& ask) {
    std::vector<double> answers;
    // A player without an answer counts as infinitely late and sorts behind the others.
    for (const Player& each : players) answers.push_back(ask(each).value_or(INFINITY));
    std::ranges::nth_element(answers, answers.begin() + std::ssize(answers) / 2);
    // An even count takes the upper of the two middle answers: 10, 20, none, none gives index 2
    // and so no answer. There must be at least one player.
    const double middle = answers[answers.size() / 2];
    return std::isinf(middle) ? std::nullopt : std::optional(middle);
}

// Counts `number` down at each car, so 2 finds the second one in the news; with fewer cars there
// is no answer.
std::optional<double> MinuteOfCar(const Player& player, int number) {
    for (const News& news : player.news) {
        if (news.kind == NewsKind::Car && --number == 0) return news.minute;
    }
    return {};
}

// The stretches before the first news and after the last count too. With news at 10, 25 and 70 and
// a limit of 60, the gaps are 10, 15 and 60 - 25 = 35, so the answer is 35.
double LongestDullStretch(const Player& player, double minutes) {
    double longest = 0, last = 0;
    for (const News& news : player.news) {
        if (news.minute < minutes)
            longest = std::max(longest, news.minute - std::exchange(last, news.minute));
    }
    return std::max(longest, minutes - last);
}

// Takes the news to be in order of time; a player without big news gives 0.
double LastBigNews(const Player& player) {
    double last = 0;
    for (const News& news : player.news) {
        if (news.IsBig()) last = news.minute;
    }
    return last;
}

// The average is over the holds of a mission, not over all players: one hold of 90 minutes
// outweighs ten of 80. On a tie the first mission by id stays, and without holds the name is
// empty.
Hold WorstHold(const std::vector<Player>& players) {
    std::map<std::string, std::vector<Hold>> all;
    for (const Player& player : players) {
        for (const Hold& hold : player.holds) all[hold.mission].push_back(hold);
    }
    Hold worst{"", 0, 0};
    for (const auto& [mission, holds] : all) {
        double minutes = 0, tries = 0;
        for (const Hold& hold : holds) minutes += hold.minutes, tries += hold.tries;
        if (minutes / double(holds.size()) > worst.minutes)
            worst = {mission, minutes / double(holds.size()), int(std::lround(tries / double(holds.size())))};
    }
    return worst;
}

std::string Minutes(const std::optional<double>& minutes) {
    return minutes ? Format("{0:F0}", *minutes) : "-";
}

// The first cell is set to the left and the others to the right. A cell longer than its column is
// not cut, but pushes the rest of the line along.
std::string Row(const std::vector<std::string>& cells) {
    constexpr std::size_t width = 12, firstWidth = 26;
    std::string row;
    for (const std::string& cell : cells) {
        const std::size_t wanted = row.empty() ? firstWidth : width;
        row += row.empty() ? cell + std::string(wanted - std::min(wanted, cell.size()), ' ')
                           : std::string(wanted - std::min(wanted, cell.size()), ' ') + cell;
    }
    return row + "\n";
}

// The names must stand in the order of NewsKind, whose value is the index.
const char* NameOf(NewsKind kind) {
    constexpr std::array names = {"mission",  "car",        "job",       "time trial",
                                  "upgrades", "body parts", "milestones"};
    return names[std::size_t(kind)];
}

} // namespace

Curve::Curve(const Economy& economy, const Measures& measures, const DrivingSkill& driving, const Habit& days,
             int count, bool takesOffers)
    : skill(driving.name), habit(days.name) {
    // Seeds run from 1 to the count, so curves of different sorts are drawn from the same seeds
    // and can be compared.
    for (int seed = 1; seed <= count; ++seed) {
        Player& player = players.emplace_back(economy, measures, driving, std::uint32_t(seed));
        player.takesOffers = takesOffers;
        player.Live(days.minutes);
    }
    auto middle = [&](const auto& ask) { return MiddleOf(players, ask); };
    // The figures read with a star come from questions that each player answers with a number; the
    // optional ones below may stay empty.
    missions = *middle([](const Player& each) { return double(each.medals.size()); });
    milestones = *middle([](const Player& each) { return double(each.milestones); });
    cars = *middle([](const Player& each) { return double(each.cars.size()); });
    upgrades = *middle([](const Player& each) { return double(each.Upgrades()); });
    gold = *middle([](const Player& each) { return double(each.Has("Gold")); });
    diamonds = *middle([](const Player& each) { return double(each.Has("Diamonds")); });
    secondCar = middle([](const Player& each) { return MinuteOfCar(each, 2); });
    careerWon = middle([](const Player& each) { return each.careerWon; });
    allBought = middle([](const Player& each) { return each.allBought; });
    dull = *middle([](const Player& each) { return LongestDullStretch(each, each.Minutes()); });
    // Six hours are 360 minutes. A player with only 200 minutes is measured up to 200, or the time
    // he never played would pass for dull.
    dullAtFirst =
        *middle([](const Player& each) { return LongestDullStretch(each, std::min(each.Minutes(), 360.0)); });
    lastNew = *middle(LastBigNews);
    worst = WorstHold(players);
}

// Sorts pointers, so `players` keeps its order. The index is the same as in MiddleOf, so this
// player's Gold is the curve's `gold`. The reference lives as long as the curve.
const Player& Curve::Middle() const {
    std::vector<const Player*> order;
    for (const Player& player : players) order.push_back(&player);
    std::ranges::sort(order, {}, [](const Player* each) { return each->Has("Gold"); });
    return *order[order.size() / 2];
}

std::string Table(const std::vector<Curve>& curves) {
    std::string table =
        Row({"minutes of play until", "2nd car", "career won", "all bought", "last new", "dull", "in 6 hours",
             "missions", "cars", "upgrades", "milestones", "Gold left", "Diamonds"});
    for (const Curve& each : curves) {
        // The cells must keep the order of the heads above. Minutes serves for the counts as well,
        // since it only rounds to a whole number.
        table += Row({each.habit + ", " + each.skill, Minutes(each.secondCar), Minutes(each.careerWon),
                      Minutes(each.allBought), Minutes(each.lastNew), Minutes(each.dull),
                      Minutes(each.dullAtFirst), Minutes(each.missions), Minutes(each.cars),
                      Minutes(each.upgrades), Minutes(each.milestones), Format("{0:N0}", each.gold),
                      Minutes(each.diamonds)});
    }
    for (const Curve& each : curves)
        table += Format("{0}, {1}: {2} holds him up for {3:F0} minutes and {4} tries\n", each.habit,
                        each.skill, each.worst.mission, each.worst.minutes, each.worst.tries);
    return table;
}

std::string Diary(const Curve& curve) {
    const Player& player = curve.Middle();
    std::string diary;
    int start = 0;
    for (const Belongings& has : player.everyTenMinutes) {
        std::string big;
        std::map<NewsKind, int> small;
        for (const News& news : player.news) {
            // Each stretch takes in its start but not its end: news at minute 10 belongs to the
            // second one.
            if (news.minute < start || news.minute >= start + 10) continue;
            if (news.IsBig())
                big += ", " + news.what;
            else
                ++small[news.kind];
        }
        // Small news is given as a count for each kind, after the big news that is told one by
        // one.
        for (const auto& [kind, count] : small) big += Format(", {0} {1}", count, NameOf(kind));
        // Each entry was added with a comma in front; substr drops the first comma, so \", A, B\"
        // is printed as \": A, B\".
        diary += Format("From minute {0}, {1} missions, {2} cars, {3:N0} Gold{4}\n", start, has.missions,
                        has.cars, has.gold, big.empty() ? "" : ":" + big.substr(1));
        start += 10;
    }
    return diary;
}

std::string WaysToEarn(const Economy& economy, const Measures& measures) {
    constexpr int early = 5, halfway = 12;
    const std::array stages = {early, halfway, int(economy.career.size())};
    auto gold = [](const Amounts& pay) { return pay.contains("Gold") ? pay.at("Gold") : 0; };
    auto line = [&](const std::string& way, const std::function<double(int)>& rate) {
        return Row({way, Format("{0:N0}", rate(stages[0])), Format("{0:N0}", rate(stages[1])),
                    Format("{0:N0}", rate(stages[2]))});
    };
    std::string ways = Row({"Gold a minute after", Format("{0} won", stages[0]), Format("{0} won", stages[1]),
                            Format("{0} won", stages[2])});
    ways += line("new missions", [&](int won) {
        constexpr int lately = 3;
        double pay = 0, minutes = 0;
        // Looks at the last three missions won: after 5 wins, those at index 2, 3 and 4. The
        // career must therefore hold at least 12 missions for the halfway stage.
        for (const Mission& mission : std::span(economy.career).subspan(std::size_t(won - lately), lately)) {
            for (const Medal& medal : mission.medals) pay += gold(medal.pay);
            minutes += measures.MissionSeconds(mission.scene) / 60 + measures.wayToMission + measures.windows;
        }
        return pay / minutes;
    });
    for (const JobKind& job : economy.jobs) {
        ways += line(job.id, [&](int won) {
            double pay = 0;
            // A clean driver earns all three medals in one go, so their pay is added up but the
            // time counts once.
            for (int medal = 0; medal < 3; ++medal) pay += economy.JobPay(medal, won);
            return pay / (measures.JobSeconds(job.id) / 60 + measures.wayToJob + measures.windows);
        });
    }
    return ways;
}

} // namespace pacing
