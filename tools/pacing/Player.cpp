/*
 * Plays one imagined player's life in the game, day by day, to show when he gets what. Live hands
 * out each day's minutes, and Go picks one action after another: crates and goals first, then the
 * career, or shopping and earning when no mission is open. Each action moves the clock through
 * Spend and changes money, medals, cars or deeds, from which later choices and goals are judged.
 * News, holds and the ten-minute samples keep the diary.
 */
#include "tools/pacing/Player.h"

#include <algorithm>
#include <numeric>

namespace pacing {

using namespace engine;

namespace {

constexpr int lessons = 3; // which lead to the first car
constexpr const char* firstCar = "hatch";
constexpr const char* endOfCareer = "grand-tour"; // other missions lie beside it
constexpr double secondsAMinute = 60, minutesADay = 24 * 60;
constexpr double kilometresAMinute = 0.45; // of all play, with windows and garages
constexpr int fullShelf = 3;

std::string RarityOf(const std::string& part) {
    return part.substr(0, part.find('_'));
}

} // namespace

Player::Player(const Economy& economy, const Measures& measures, const DrivingSkill& skill,
               std::uint32_t seed)
    : economy(economy), measures(measures), skill(skill), random(seed) {}

// now counts minutes from midnight of day 0, so day 1 starts at 1440 + 1020 = 2460 and crates
// ripen overnight. left is today's play alone; the last action may overrun it, and the next day
// starts afresh.
void Player::Live(const std::vector<int>& minutesOfDays) {
    constexpr double startOfPlay = 17 * 60, betweenGifts = 120;
    for (day = 0; day < int(minutesOfDays.size()); ++day) {
        now = day * minutesADay + startOfPlay;
        left = minutesOfDays[std::size_t(day)];
        multipliedToday = 0;
        trialsToday.clear();
        DrawDailyGoals();
        if (day > 1) Give(economy.dailyRewards[std::size_t(day - 2) % economy.dailyRewards.size()]);
        // continue still runs Go, which has to spend time on each turn, or left would never fall
        // to 0 and the day wouldn't end.
        for (double giftsAt = now; left > 0; Go()) {
            if (!takesOffers || now < giftsAt || int(medals.size()) <= lessons) continue;
            TakeFreeGifts();
            giftsAt = now + betweenGifts;
        }
    }
}

// Time, luck and the diary

void Player::Spend(double minutes) {
    now += minutes;
    played += minutes;
    left -= minutes;
    deeds["PlayForMinutes"] += minutes;
    deeds["DriveDistance"] += minutes * kilometresAMinute;
    // One long Spend can add several equal samples: from 8 to 31 minutes it adds those for 10, 20
    // and 30, all with the present state.
    while (double(everyTenMinutes.size()) * 10 <= played)
        everyTenMinutes.push_back({Has("Gold"), int(medals.size()), int(cars.size()), Upgrades()});
}

double Player::Bell() {
    // With draws even over 0 to 1, twelve sum to 6 on average with a deviation of 1, so this is
    // nearly a normal draw around 0, within -6 and 6.
    double sum = -6;
    for (int i = 0; i < 12; ++i) sum += random.Value();
    return sum;
}

void Player::Meet(NewsKind kind, const std::string& what) {
    if (met.emplace(kind, what).second) news.push_back({played, kind, what});
}

void Player::Did(std::initializer_list<const char*> goals) {
    for (const char* goal : goals) ++deeds[goal];
}

// Money

int Player::Has(const std::string& currency) const {
    auto found = money.find(currency);
    return found == money.end() ? 0 : found->second;
}

int Player::Upgrades() const {
    return std::accumulate(upgrades.begin(), upgrades.end(), 0,
                           [](int sum, const auto& car) { return sum + car.second; });
}

std::string Player::AnyPart(const std::string& rarity) {
    return rarity + "_" + partKinds[std::size_t(random.Range(0, int(partKinds.size())))];
}

void Player::Give(const std::string& currency, int amount) {
    // A prize named like a crate goes to the shelf and isn't counted as money. Crates that find
    // the shelf full are lost.
    if (!economy.crates.contains(currency)) {
        money[currency] += amount;
        return;
    }
    for (int i = 0; i < amount; ++i) TakeCrate(currency);
}

void Player::Give(const Amounts& pay) {
    for (const auto& [currency, amount] : pay) Give(currency, amount);
}

void Player::Give(const Gift& gift) {
    if (!Chance(gift.chance)) return;
    const int amount = random.RangeInclusive(gift.least, gift.most);
    if (gift.rarity.empty()) return Give(gift.currency, amount);
    for (int i = 0; i < amount; ++i) Give(AnyPart(gift.rarity), 1);
}

// Parts are bought in sets with one of each kind, so a rarity needs as many sets as its largest
// shortfall. For 5 Common_Engine and 3 Common_Gearbox with 2 of each at hand, 3 and 1 are missing:
// 3 sets.
std::map<std::string, int> Player::MissingSets(const Amounts& price) const {
    std::map<std::string, int> sets;
    for (const auto& [currency, amount] : price) {
        int& most = sets[RarityOf(currency)];
        if (currency != "Gold") most = std::max(most, amount - Has(currency));
    }
    return sets;
}

int Player::GoldFor(const Amounts& price) const {
    auto gold = price.find("Gold");
    int sum = gold == price.end() ? 0 : gold->second;
    // Gold has no underscore and so appears here as a rarity with 0 sets; the check keeps it from
    // being looked up as SetGold.
    for (const auto& [rarity, sets] : MissingSets(price)) {
        if (sets > 0) sum += sets * economy.prices.at("Set" + rarity);
    }
    return sum;
}

// All or nothing: the check covers price, missing sets and goldToKeep before anything is taken.
// The sets come in before the price goes off, so 2 Common_Engine and 3 sets pay for 5, and spare
// kinds stay his.
bool Player::Buy(const Amounts& price, int goldToKeep) {
    if (Has("Gold") < GoldFor(price) + goldToKeep) return false;
    for (const auto& [rarity, sets] : MissingSets(price)) {
        if (sets <= 0) continue;
        money["Gold"] -= sets * economy.prices.at("Set" + rarity);
        for (const char* kind : partKinds) money[rarity + "_" + kind] += sets;
    }
    for (const auto& [currency, amount] : price) money[currency] -= amount;
    return true;
}

bool Player::BuyCar(const std::string& car, int goldToKeep) {
    if (!Buy(economy.cars.at(car).price, goldToKeep)) return false;
    cars.push_back(car);
    Did({"BuyCars"});
    Meet(NewsKind::Car, car);
    Spend(1.2);
    return true;
}

// Compares with the sets for missing parts included, so the answer can change as parts come in. On
// a tie the first stays; if he owns them all, the result is empty.
std::string Player::Cheapest(const std::vector<std::string>& of) const {
    std::string cheapest;
    for (const std::string& car : of) {
        if (std::ranges::count(cars, car) > 0 || !economy.cars.contains(car)) continue;
        const bool isCheaper = cheapest.empty() ||
                               GoldFor(economy.cars.at(car).price) < GoldFor(economy.cars.at(cheapest).price);
        if (isCheaper) cheapest = car;
    }
    return cheapest;
}

// The latest car comes first, and then the dearest.
bool Player::BuyTreats(int goldToKeep) {
    constexpr int enoughForNow = 5;
    // Income doesn't pile up: however long he was away he gets one payment, and the next is due
    // incomeMinutes after this one.
    if (now >= incomeAt) {
        int income = economy.income;
        for (const std::string& car : cars) {
            if (upgrades[car] == int(economy.cars.at(car).upgrades.size()))
                income += economy.cars.at(car).income;
        }
        Give("Gold", income);
        Did({"CollectIdleIncomes"});
        incomeAt = now + economy.incomeMinutes;
    }
    std::vector<std::string> order = cars;
    std::ranges::sort(order, std::greater(),
                      [&](const std::string& car) { return economy.cars.at(car).price.at("Gold"); });
    // The latest car now stands in the order twice. The second time BuyUpgrades goes on from the
    // level reached, so no upgrade is paid twice.
    order.insert(order.begin(), cars.back());
    int bought = 0;
    for (const std::string& car : order) BuyUpgrades(car, goldToKeep, bought);
    for (const BodyPart& part : economy.bodyParts) {
        if (bought >= enoughForNow) break;
        if (bodyParts.contains(part.id) || std::ranges::count(cars, part.car) == 0) continue;
        if (!Buy(part.price, goldToKeep)) continue;
        ++bought;
        bodyParts.insert(part.id);
        Did({"CraftCustomizations"});
        Meet(NewsKind::BodyPart, part.id);
        Spend(0.2);
    }
    if (bought > 0) Spend(0.5);
    return bought > 0;
}

void Player::BuyUpgrades(const std::string& car, int goldToKeep, int& bought) {
    constexpr int enoughForNow = 4;
    const auto& levels = economy.cars.at(car).upgrades;
    int& level = upgrades[car];
    while (bought < enoughForNow && level < int(levels.size())) {
        if (!Buy(levels[std::size_t(level)], goldToKeep)) return;
        ++level;
        ++bought;
        Did({"UpgradeCar", "UpgradeCars"});
        if (level == int(levels.size())) Did({"UpgradeCarsToMax"});
        Meet(NewsKind::Upgrade, car + " " + std::to_string(level));
        Spend(0.12);
    }
}

bool Player::HasAll() const {
    // Entries in upgrades come only from BuyTreats, for his own cars, so full levels for every car
    // also mean that he owns them all.
    auto isFull = [&](const auto& car) {
        auto level = upgrades.find(car.first);
        return level != upgrades.end() && level->second == int(car.second.upgrades.size());
    };
    return std::ranges::all_of(economy.cars, isFull) && bodyParts.size() == economy.bodyParts.size();
}

// Crates and goals

void Player::TakeCrate(const std::string& crate) {
    if (int(shelf.size()) < fullShelf) shelf.push_back(crate);
}

void Player::Open(const std::string& crate) {
    Did({"OpenCrates", "OpenCargoCrates"});
    for (const Gift& gift : economy.crates.at(crate).gifts) Give(gift);
}

// One opens at a time.
void Player::SeeToTheCrates() {
    bool didAnything = false;
    // firstOpensAt belongs to the front crate. That one leaves the shelf before Open, whose gifts
    // may be crates that need the place. The next starts from now, so one call opens at most one
    // crate from the shelf, however long he was away.
    if (firstOpensAt && *firstOpensAt <= now) {
        const std::string crate = shelf.front();
        shelf.erase(shelf.begin());
        firstOpensAt.reset();
        Open(crate);
        didAnything = true;
    }
    if (!shelf.empty() && !firstOpensAt) {
        firstOpensAt = now + economy.crates.at(shelf.front()).minutes;
        didAnything = true;
    }
    if (now >= freeCrateAt && int(medals.size()) > lessons) {
        Open("FreeCargoCrate");
        Did({"OpenFreeCrates"});
        freeCrateAt = now + economy.crates.at("FreeCargoCrate").minutes;
        didAnything = true;
    }
    if (didAnything) Spend(0.35);
}

void Player::OrderCrates() {
    constexpr int crates = 3, socialPoints = 50;
    money["Diamonds"] -= economy.prices.at("DropCrates");
    Give("SocialPoints", socialPoints);
    Spend(3);
    for (int i = 0; i < crates; ++i) {
        Did({"GrabCrates", "SpawnCrates"});
        Open(NextCrate());
    }
}

void Player::GrabFreeDrop() {
    freeDropAt = now + economy.dropMinutes;
    Spend(1);
    Give("SocialPoints", economy.dropSocialPoints);
    Did({"GrabCrates", "SpawnCrates"});
    Open(NextCrate());
    const int price = economy.prices.at("SocialLegendary_Engine");
    // 250 points at a price of 100 give two parts and leave 50. The price must be above 0, or this
    // never ends.
    for (; Has("SocialPoints") >= price; money["SocialPoints"] -= price) Give(AnyPart("Legendary"), 1);
}

void Player::TakeFreeGifts() {
    for (const Gift& gift : economy.freeGifts) Give(gift);
    // The second draw comes only when the first fails: 70% Common, 0.3 * 0.8 = 24% Rare, 6%
    // Legendary.
    Give(AnyPart(Chance(0.7) ? "Common" : Chance(0.8) ? "Rare" : "Legendary"), 1);
    Spend(0.5);
}

bool Player::IsReached(const Milestone& milestone) const {
    if (milestone.kind == "WinSingleplayerStandardMission") return medals.contains(milestone.parameter);
    if (milestone.kind == "BuySpecificCar") return std::ranges::count(cars, milestone.parameter) > 0;
    auto done = deeds.find(milestone.kind);
    return done != deeds.end() && done->second >= milestone.amount;
}

void Player::ClaimMilestones() {
    while (milestones < int(economy.milestones.size()) && int(medals.size()) >= lessons) {
        // milestones is the index of the next one. While that isn't reached, later ones wait, even
        // if their deeds are done.
        const Milestone& next = economy.milestones[std::size_t(milestones)];
        if (!IsReached(next)) return;
        for (const Gift& gift : next.gifts) Give(gift);
        Meet(NewsKind::Milestone, std::to_string(++milestones));
        Spend(0.15);
    }
}

void Player::DrawDailyGoals() {
    dailyGoals.clear();
    for (const auto& group : economy.dailyGoals) {
        // With probabilities 0.3 and 0.7, a draw of 0.5 leaves 0.2 after the first goal and falls
        // below 0 at the second, which is taken. If they add up to less than 1, a group may give
        // no goal.
        double drawn = random.Value();
        for (const DailyGoal& goal : group) {
            drawn -= goal.probability;
            if (drawn > 0) continue;
            dailyGoals.push_back({&goal, deeds});
            break;
        }
    }
}

void Player::ClaimDailyGoals() {
    bool claimsAny = false;
    for (Goal& goal : dailyGoals) {
        auto isOther = [](const Goal& each) { return !each.goal->isForAllOthers; };
        // Deeds count from the draw of the goals, while milestones count from the start. A goal
        // for all others looks at isReached, so if it stands before them in the list, it waits for
        // a later call.
        const double done = deeds[goal.goal->kind] - goal.deedsBefore[goal.goal->kind];
        const bool isDone =
            goal.goal->isForAllOthers
                ? std::ranges::all_of(dailyGoals,
                                      [&](const Goal& each) { return !isOther(each) || each.isReached; })
                : done >= goal.goal->amount;
        if (goal.isReached || !isDone) continue;
        goal.isReached = claimsAny = true;
        Give(goal.goal->gift);
        Did({"CompleteDailyMissions"});
    }
    if (claimsAny) Spend(0.25);
}

// Driving

bool Player::Fits(const Mission& mission) const {
    auto canDrive = [&](const std::string& car) {
        return car == "truck" || std::ranges::count(cars, car) > 0;
    };
    return mission.cars.empty() || std::ranges::any_of(mission.cars, canDrive);
}

bool Player::IsOpen(const Mission& mission) const {
    // Drive adds to medals only after a win, so an entry means bronze or better. Reading with []
    // would add one and make the mission pass for won.
    auto hasMedal = [&](const auto& needed) {
        auto medal = medals.find(needed.first);
        return medal != medals.end() && medal->second >= needed.second;
    };
    return std::ranges::all_of(mission.opensAfter,
                               [&](const std::string& id) { return medals.contains(id); }) &&
           std::ranges::all_of(mission.opensAfterMedals, hasMedal);
}

std::vector<const Mission*> Player::OpenMissions() const {
    std::vector<const Mission*> open;
    for (const Mission& mission : economy.career) {
        if (!medals.contains(mission.id) && IsOpen(mission)) open.push_back(&mission);
    }
    return open;
}

// The next one that the career asks for, or nothing.
std::string Player::NeededCar() const {
    for (const Mission& mission : economy.career) {
        if (!medals.contains(mission.id) && !Fits(mission)) return Cheapest(mission.cars);
    }
    return "";
}

// Luck multiplies, so a time can't fall to 0 or below. 60 seconds at pace 1.2 and spread 0.1 with
// a Bell of 1 give 60 * 1.2 * e^0.1, about 79.6.
double Player::RunTime(double seconds, double pace) {
    return seconds * pace * std::exp(Bell() * skill.spread);
}

double Player::RunTime(const Mission& mission) {
    return RunTime(measures.MissionSeconds(mission.scene), mission.isByRules ? skill.jobPace : skill.pace);
}

int Player::MedalFor(const Mission& mission, double seconds) {
    int medal = 0;
    // The first medal missed ends the count: with limits of 90, 75 and 60, a run of 70 seconds
    // makes 2. A medal for points takes its own draw, and only if the time is good enough.
    for (const Medal& next : mission.medals) {
        if (seconds > next.seconds || (next.isForPoints && !Chance(skill.points))) break;
        ++medal;
    }
    return medal;
}

bool Player::Drive(const Mission& mission, bool isAgain) {
    constexpr double retry = 0.15, shareOfLostRun = 0.6, resultOfLostRun = 0.25;
    int& tried = tries[mission.id];
    Spend(tried == 0 || isAgain ? measures.wayToMission : retry);
    ++tried;
    Did({"PlayMissions"});
    const double seconds = RunTime(mission);
    if (Chance(skill.mishaps)) {
        Spend(seconds / secondsAMinute * shareOfLostRun + resultOfLostRun);
        return false;
    }
    Spend(seconds / secondsAMinute + measures.windows);
    const int medal = MedalFor(mission, seconds);
    if (medal == 0) return false;

    Did({"CompleteMissions"});
    // Only medals above the old one pay, and payAgain comes on top after an earlier win: from
    // bronze to gold he gets silver, gold and payAgain. The medal is stored before Multiply, which
    // counts the wins.
    const int had = medals[mission.id], goldBefore = Has("Gold");
    for (int next = had; next < medal; ++next) Give(mission.medals[std::size_t(next)].pay);
    if (had > 0) Give(mission.payAgain);
    medals[mission.id] = std::max(had, medal);
    Multiply(Has("Gold") - goldBefore);
    if (had == 0) Meet(NewsKind::Mission, mission.id);
    return true;
}

void Player::DriveTrial(const Mission& trial) {
    constexpr double retry = 0.3;
    Meet(NewsKind::TimeTrial, trial.id);
    Did({"PlayMissions"});
    Spend(trialsToday[trial.id]++ == 0 ? measures.wayToMission : retry);
    const double seconds = RunTime(trial);
    Spend(seconds / secondsAMinute + measures.windows);
    // Each start pays all medals anew from bronze up to the one reached; medals keeps no entry for
    // trials. A mishap takes the full time and pays nothing.
    const int medal = Chance(skill.mishaps) ? 0 : MedalFor(trial, seconds), goldBefore = Has("Gold");
    for (int next = 0; next < medal; ++next) Give(trial.medals[std::size_t(next)].pay);
    if (medal > 0) Did({"CompleteMissions"});
    Multiply(Has("Gold") - goldBefore);
}

void Player::DoJob() {
    auto isTrial = [](const auto& each) { return each.first == NewsKind::TimeTrial; };
    const int won = int(medals.size() + std::size_t(std::ranges::count_if(met, isTrial)));
    std::vector<const JobKind*> offered;
    for (const JobKind& kind : economy.jobs) {
        auto owns = [&](const std::string& car) { return std::ranges::count(cars, car) > 0; };
        if (kind.cars.empty() || std::ranges::any_of(kind.cars, owns)) offered.push_back(&kind);
    }
    const JobKind& job = *Any(offered);
    const double seconds = RunTime(measures.JobSeconds(job.id), skill.jobPace);
    Spend(measures.wayToJob + seconds / secondsAMinute + measures.windows);
    Did({"PlayMissions"});
    if (Chance(skill.mishaps / 2)) return; // by the rules there is less to go wrong

    int medal = 0, gold = 0;
    // Pay adds up while the time fits: with 100 job seconds and shares of 1, 0.8 and 0.6, a run of
    // 75 passes 100 and 80 but not 60, so two medals are paid.
    while (medal < 3 && seconds <= job.seconds * economy.JobShareOfTime(medal, won))
        gold += economy.JobPay(medal++, won);
    if (medal == 0) return;
    Give("Gold", gold);
    Give(job.parts);
    Multiply(gold);
    if (medal == 3) TakeCrate(NextCrate());
    Did({"CompleteMissions", "CompleteSingleplayerMissions", "WinSingleplayerGenMission"});
    Meet(NewsKind::Job, job.id);
}

void Player::Multiply(int gold) {
    if (!takesOffers || gold <= 0 || multipliedToday == economy.multipliersADay ||
        int(medals.size()) <= lessons)
        return;
    ++multipliedToday;
    Give("Gold", int(gold * (economy.multiplier - 1)));
}

// What he does next

void Player::Go() {
    SeeToTheCrates();
    ClaimMilestones();
    ClaimDailyGoals();
    if (cars.empty() && int(medals.size()) == lessons) return CraftTheFirstCar();
    const std::vector<const Mission*> open = OpenMissions();
    if (!open.empty()) return PursueTheCareer(open);
    PlayOn();
}

void Player::CraftTheFirstCar() {
    Open("initialCargoContent");
    shelf.clear();
    // The timer must go with the shelf, or SeeToTheCrates would later take the front crate of an
    // empty shelf.
    firstOpensAt.reset();
    Buy(economy.cars.at(firstCar).price);
    cars.push_back(firstCar);
    Did({"BuyCars"});
    Meet(NewsKind::Car, firstCar);
    Spend(3);
}

void Player::PursueTheCareer(const std::vector<const Mission*>& open) {
    constexpr int smallReserve = 300, plenty = 500, triesInARow = 3;
    constexpr double thrift = 0.5, wishForTreats = 0.6; // thrift: of the next car's price, what he keeps
    if (cars.size() == 1) {
        std::vector<std::string> all;
        for (const auto& [id, car] : economy.cars) all.push_back(id);
        if (int(medals.size()) > lessons && BuyCar(Cheapest(all))) return;
    }
    std::vector<const Mission*> playable;
    std::ranges::copy_if(open, std::back_inserter(playable),
                         [&](const Mission* each) { return Fits(*each); });
    const std::string car = NeededCar();
    if (!car.empty() && BuyCar(car, playable.empty() ? 0 : smallReserve)) return;
    if (playable.empty()) return Earn();

    // After a loss he turns to the second mission; lostLast then no longer names the first, so he
    // comes back to it next.
    const bool wantsAnother = playable.size() > 1 && playable[0]->id == lostLast;
    const Mission& mission = *playable[wantsAnother ? 1 : 0];
    const bool isNew = tries[mission.id] == 0;
    const bool needsTheTruck = isNew && std::ranges::count(mission.cars, "truck") > 0;
    // With a car at 2000 and a rent of 150 he keeps 1000 + 150 = 1150, and thinks of treats only
    // above 1650 Gold.
    const int toKeep = (car.empty() ? 0 : int(thrift * GoldFor(economy.cars.at(car).price))) +
                       (needsTheTruck ? economy.rent : 0);
    if (isNew && int(medals.size()) > lessons + 1 && Has("Gold") > toKeep + plenty && Chance(wishForTreats))
        BuyTreats(toKeep);
    // Rented before the first try alone, and without Gold if he takes offers. If he can't pay,
    // tries stays at 0, so the next time asks for the rent again.
    if (needsTheTruck) {
        if (!takesOffers && !Buy({{"Gold", economy.rent}})) return Earn();
        Meet(NewsKind::Car, "truck");
        Spend(0.8);
    }
    const double before = played;
    const bool wins = Drive(mission);
    triedFor[mission.id] += played - before;
    if (wins) holds.push_back({mission.id, triedFor[mission.id], tries[mission.id]});
    if (wins && mission.id == endOfCareer) careerWon = played;
    lostLast = wins ? "" : mission.id;
    if (!wins && tries[mission.id] % triesInARow == 0) Earn();
}

// With all missions won: the other cars, the rest of the shop, and what is left to reach.
void Player::PlayOn() {
    constexpr double thrift = 0.7;
    std::vector<std::string> all;
    for (const auto& [id, car] : economy.cars) all.push_back(id);
    const std::string car = Cheapest(all);
    if (!car.empty() && BuyCar(car)) return;
    if (BuyTreats(car.empty() ? 0 : int(thrift * GoldFor(economy.cars.at(car).price)))) return;
    if (!allBought && HasAll()) allBought = played;
    // He pays Diamonds for a drop only while the next milestone asks for one; with offers, Earn
    // brings them free.
    const bool wantsDrops = milestones < int(economy.milestones.size()) &&
                            economy.milestones[std::size_t(milestones)].kind == "GrabCrates";
    if (wantsDrops && !takesOffers && Has("Diamonds") >= economy.prices.at("DropCrates"))
        return OrderCrates();
    Earn();
}

void Player::Earn() {
    constexpr double wishForMedals = 0.45;
    if (takesOffers && now >= freeDropAt) return GrabFreeDrop();
    if (const Mission* trial = NextTrial()) return DriveTrial(*trial);
    const Mission* missed = MissedMedal();
    if (missed && Chance(wishForMedals)) {
        Drive(*missed, true);
        return;
    }
    DoJob();
}

// A new one first, and one that he knows every other time.
const Mission* Player::NextTrial() {
    std::vector<const Mission*> open;
    for (const Mission& trial : economy.trials) {
        if (!IsOpen(trial) || !Fits(trial) || trialsToday[trial.id] == trial.startsADay) continue;
        if (!met.contains({NewsKind::TimeTrial, trial.id})) return &trial;
        open.push_back(&trial);
    }
    return open.empty() || Chance(0.5) ? nullptr : Any(open);
}

const Mission* Player::MissedMedal() {
    constexpr int patience = 3; // tries
    std::vector<const Mission*> missed;
    // The lessons stand first in the career and are left out. tries counts the runs before the win
    // too: with 2 replays the limit is 5, so a win at the fourth try leaves one more.
    for (const Mission& mission : std::span(economy.career).subspan(lessons)) {
        auto medal = medals.find(mission.id);
        if (medal != medals.end() && medal->second < int(mission.medals.size()) && Fits(mission) &&
            tries[mission.id] < patience + skill.replays)
            missed.push_back(&mission);
    }
    return missed.empty() ? nullptr : Any(missed);
}

} // namespace pacing
