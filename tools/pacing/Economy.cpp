/*
 * Turns the game's config into the tables that the pacing simulation works with: missions, jobs,
 * prices, cars, crates, goals and offers. Economy::Read loads the JSON text and the constructor
 * hands it to one reader after another, each filling members of its own. Small helpers translate
 * the shapes that recur in the config, such as costs, rewards, gifts and time limits. JobPay and
 * JobShareOfTime then look up the job tables by medal and by missions won.
 */
#include "tools/pacing/Economy.h"

#include <algorithm>
#include <stdexcept>

namespace pacing {

using namespace engine;

namespace {

// Compares only the end of the text, so a short type name finds its full one. The first match
// wins, and without one the callers go on with an empty value.
JsonValue Find(const JsonValue& list, std::string_view field, std::string_view wanted) {
    for (const JsonValue& each : list.Items()) {
        if (each[field].Text().ends_with(wanted)) return each;
    }
    return {};
}

// The type is given with its leading dot, so that \".ObjectivesComponent\" does not also match a
// longer name such as \"BonusObjectivesComponent\".
JsonValue PartOf(const JsonValue& mission, std::string_view type) {
    return Find(mission["components"], "core_InstanceType", type);
}

// With a field, takes that field of each object; without one, the entries are texts themselves.
std::vector<std::string> Texts(const JsonValue& list, const char* field = nullptr) {
    std::vector<std::string> texts;
    for (const JsonValue& each : list.Items()) texts.push_back(field ? each[field].Text() : each.Text());
    return texts;
}

std::vector<double> Numbers(const JsonValue& list) {
    std::vector<double> numbers;
    for (const JsonValue& each : list.Items()) numbers.push_back(each.Number());
    return numbers;
}

// Entries in the same currency add up: 100 and 50 Gold become 150.
Amounts Costs(const JsonValue& list) {
    Amounts costs;
    for (const JsonValue& each : list.Items())
        costs[each["currencyId"].Text()] += int(each["currencyValue"].Integer());
    return costs;
}

// Ever counts all rewards, as for a first win; EachTime leaves out those that are acquired
// permanently.
enum class Paid { Ever, EachTime };

Amounts Rewards(const JsonValue& list, Paid when = Paid::Ever) {
    Amounts pay;
    for (const JsonValue& each : list.Items()) {
        if (when == Paid::EachTime && each["acquiresPermanently"].Bool()) continue;
        if (each.Has("rewardedCurrencyId"))
            pay[each["rewardedCurrencyId"].Text()] += int(each["rewardedCurrencyAmount"].Integer());
        // Crates share the map with the currencies, counted under their own id.
        if (each.Has("rewardedCrateId")) ++pay[each["rewardedCrateId"].Text()];
    }
    return pay;
}

// A fixed amount serves for both ends of the range when these are not given: an amount of 3 alone
// becomes 3 to 3. Without any figures the gift is one piece, and it is certain unless a chance is
// written.
Gift ReadGift(const JsonValue& written) {
    const int amount = int(written["amount"].Integer(1));
    return {written["currency"].Text(), written["rarity"].Text(), int(written["rangeMin"].Integer(amount)),
            int(written["rangeMax"].Integer(amount)), written["chance"].Number(1)};
}

// The first limit found counts. Without one it is infinite, so that comparisons with a driving
// time need no special case.
double TimeLimit(const JsonValue& objectives) {
    for (const JsonValue& each : objectives.Items()) {
        if (each.Has("timeLimit")) return each["timeLimit"].Number();
    }
    return INFINITY;
}

Medal ReadMedal(const JsonValue& challenge) {
    const JsonValue& objectives = challenge["objectivesComponent"]["objectives"];
    const bool isForPoints = std::ranges::any_of(
        objectives.Items(), [](const JsonValue& each) { return each.Has("maxNegativePoints"); });
    return {TimeLimit(objectives), isForPoints, Rewards(challenge["rewardsComponent"]["rewards"])};
}

void ReadNeeds(const JsonValue& requirements, Mission& mission) {
    for (const JsonValue& need : requirements.Items()) {
        if (need["core_InstanceType"].Text().ends_with(".CarTypeRequirement")) mission.cars = {"truck"};
        // A list of cars replaces whatever was set before, including the truck of the line above.
        if (need.Has("allowedCars")) mission.cars = Texts(need["allowedCars"], "id");
        if (need.Has("maxAttempts")) mission.startsADay = int(need["maxAttempts"].Integer());
        // An earlier mission is written either as its plain id or as an object that also asks for
        // a number of stars; the two go to separate members.
        for (const JsonValue& earlier : need["requiredMissions"].Items()) {
            if (earlier.Kind() == JsonKind::Text) mission.opensAfter.push_back(earlier.Text());
            if (earlier.Kind() == JsonKind::Object)
                mission.opensAfterMedals[earlier["missionId"].Text()] =
                    int(earlier["requiredStars"].Integer());
        }
    }
}

Mission ReadMission(const JsonValue& written) {
    Mission mission;
    mission.id = written["identifier"].Text();
    mission.scene = written["levelData"]["scenesToReload"][0]["sceneName"].Text();
    // Keeps what follows the last slash: \"City/Park\" becomes \"Park\". Without a slash, rfind
    // gives npos, which wraps to 0 when 1 is added, so nothing is erased.
    mission.scene.erase(0, mission.scene.rfind('/') + 1);
    mission.isByRules = written["presentation"]["countsTrafficRules"].Bool();
    ReadNeeds(PartOf(written, ".RequirementsComponent")["requirements"], mission);
    const JsonValue rewards = PartOf(written, ".RewardsComponent")["rewards"];
    // The first medal is for finishing the mission itself; those of the challenges follow in the
    // order of the config.
    mission.medals.push_back(
        {TimeLimit(PartOf(written, ".ObjectivesComponent")["objectives"]), false, Rewards(rewards)});
    // A repeated win is paid from the mission's own rewards, without those of its challenges.
    mission.payAgain = Rewards(rewards, Paid::EachTime);
    const JsonValue challenges = PartOf(written, ".ChallengesComponent")["challenges"];
    for (const JsonValue& challenge : challenges.Items()) mission.medals.push_back(ReadMedal(challenge));
    return mission;
}

} // namespace

// Throws if the file can't be read, so there is never an economy made from no text.
Economy Economy::Read(const Path& configFile) {
    std::optional<std::string> text = ReadText(configFile);
    if (!text) throw std::runtime_error("can't read " + configFile.string());
    return Economy(JsonValue::Read(*text));
}

Economy::Economy(const JsonValue& config) {
    ReadMissions(config);
    ReadJobs(config);
    ReadShop(config);
    ReadCrates(config);
    ReadGoals(config);
    ReadOffers(config);
}

void Economy::ReadMissions(const JsonValue& config) {
    // Both lists keep the order of the config, and WaysToEarn finds the latest missions by their
    // place in the career.
    for (const JsonValue& written : config["SingleplayerMissionsConfigKey"]["missions"].Items()) {
        Mission mission = ReadMission(written);
        (mission.IsTimeTrial() ? trials : career).push_back(std::move(mission));
    }
}

void Economy::ReadJobs(const JsonValue& config) {
    const JsonValue& pay = config["lotmark_SPGeneratedRewardsData"];
    const JsonValue& times = config["lotmark_GeneratedMissionsTimes"];
    // The order of the three columns is the medal index of JobPay and JobShareOfTime: 0 for one
    // star, 2 for three.
    jobPay = {Numbers(pay["OneStarRewardAmount_1"]), Numbers(pay["TwoStarsRewardAmount_1"]),
              Numbers(pay["ThreeStarsRewardAmount_1"])};
    jobShares = {Numbers(times["BronzeTimeMultiplier"]), Numbers(times["SilverTimeMultiplier"]),
                 Numbers(times["GoldTimeMultiplier"])};
    for (const JsonValue& kind :
         config["SingleplayerMissionGeneratorConfigNode"]["missionTypeDatas"].Items()) {
        // The kind of job names its template by the end of the template's ID; the time limit and
        // the reward come from there.
        const JsonValue job =
            Find(config["MissionTemplatesConfig"]["templates"], "ID", kind["missionTemplate"].Text());
        const JsonValue bronze = PartOf(job, ".ChallengesComponent")["challenges"][0];
        jobs.push_back({kind["name"].Text(), Texts(kind["generationRequirement"]["allowedVehicles"]),
                        TimeLimit(PartOf(job, ".ObjectivesComponent")["objectives"]),
                        Rewards(bronze["rewardsComponent"]["rewards"])});
    }
}

// The steps depend on each other: the prices are needed for the cars, and the cars must be known
// before upgrades and body parts, which are dropped if their car is not among them.
void Economy::ReadShop(const JsonValue& config) {
    for (const JsonValue& item : config["storeConfig"]["storeItems"].Items())
        prices[item["itemID"].Text()] = int(item["itemsCurrencyCosts"][0]["cost"].Integer());
    for (const JsonValue& item : config["CraftingCarConfig"]["items"].Items()) {
        if (!item.Has("craftingData")) continue; // lent or rented
        Car& car = cars[item["id"].Text()];
        car.price = Costs(item["craftingData"]["costs"]);
        // The Gold price comes from the store and replaces any Gold among the crafting costs. A
        // car that the store doesn't list gets 0.
        car.price["Gold"] = prices[item["id"].Text()];
    }
    for (const JsonValue& item : config["UpgradesConfig"]["carUpgrades"].Items()) {
        auto car = cars.find(item["vehicleId"].Text());
        if (car == cars.end()) continue;
        car->second.income = int(item["idleBonus"].Integer());
        for (const JsonValue& level : item["upgrades"].Items()) {
            Amounts price = Costs(level["partsCosts"]);
            // The currency cost is a single object, so it is wrapped in a list for Costs to read.
            price.merge(Costs(JsonValue::List({level["currencyCost"]})));
            car->second.upgrades.push_back(std::move(price));
        }
    }
    for (const JsonValue& item : config["CustomizeConfig"]["items"].Items()) {
        // Parts without a cost are left out, since there is nothing to buy.
        if (item["costs"].Size() > 0 && cars.contains(item["vehicleID"].Text()))
            bodyParts.push_back({item["id"].Text(), item["vehicleID"].Text(), Costs(item["costs"])});
    }
}

void Economy::ReadCrates(const JsonValue& config) {
    auto read = [&](const std::string& id, const JsonValue& written) {
        Crate& crate = crates[id];
        crate.minutes = int(written["timeToOpen"].Integer());
        // Of each reward the first item is read.
        for (const JsonValue& reward : written["rewards"].Items())
            crate.gifts.push_back(ReadGift(reward["items"][0]));
    };
    const JsonValue& all = config["LootContentConfigKey"];
    // This crate is found by its key, not in a list, so its id is given by hand.
    read("initialCargoContent", all["initialCargoContent"]);
    for (const char* shelf : {"cargoCrates", "socialCrates"}) {
        for (const JsonValue& crate : all[shelf].Items()) read(crate["ID"].Text(), crate);
    }
    crateOrder = Texts(config["LootOrderConfigKey"]["cargoCollectingPath"]);
}

void Economy::ReadGoals(const JsonValue& config) {
    // Only the lengths of these prefixes are used, to cut the kind of goal out of a longer name;
    // substr throws if a name is shorter than its prefix.
    const std::string milestone = "Milestones.Milestone", daily = "DailyMissions.Daily";
    for (const JsonValue& written : config["MilestonesDataConfigKey"]["Milestones"].Items()) {
        milestones.push_back({written["core_InstanceType"].Text().substr(milestone.size()),
                              written["objectiveParameter"].Text(),
                              int(written["objectiveAmount"].Number()),
                              {}});
        for (const JsonValue& reward : written["rewards"].Items())
            milestones.back().gifts.push_back(ReadGift(reward));
    }
    for (const JsonValue& group : config["DailyMissionsConfigKey"]["dailyMissionsGroups"].Items()) {
        std::vector<DailyGoal>& goals = dailyGoals.emplace_back();
        for (const JsonValue& written : group["dailyMissions"].Items()) {
            const JsonValue& reward = written["rewards"][0];
            // The pay is fixed at the middle of its range, rounded: 10 to 15 gives 12.5 and so 13.
            // The gift then has the same lower and upper end.
            const int pay = int(std::lround(
                (written["rewardQuantityMin"].Number() + written["rewardQuantityMax"].Number()) / 2));
            // The quantity asked for is the middle of its range as well, but stays unrounded.
            goals.push_back(
                {written["key"].Text().substr(daily.size()), written["inGroupProbability"].Number(),
                 (written["objectiveQuantityMin"].Number() + written["objectiveQuantityMax"].Number()) / 2,
                 written["objectiveQuantityAll"].Bool(),
                 Gift{reward["rewardedCurrencyId"].Text(), reward["partRarity"].Text(), pay, pay}});
        }
    }
    for (const JsonValue& written : config["DailyRewardsConfigKey"]["dailyRewards"].Items())
        dailyRewards.push_back(ReadGift(written));
}

void Economy::ReadOffers(const JsonValue& config) {
    for (const JsonValue& gift : config["lotmark_StoreOffers"]["FreeItemsOffers"].Items()) {
        // An offer that can be taken several times becomes one gift: 50 pieces with a limit of 3
        // make 150.
        const int amount = int(gift["offeredAmount"].Integer() * gift["limit"].Integer());
        for (const char* currency : {"Gold", "Diamonds"}) {
            // Matches \"FreeGold\" and \"FreeDiamonds\"; offers by other names are passed over.
            if (gift["name"].Text() == std::string("Free") + currency)
                freeGifts.push_back({currency, "", amount, amount});
        }
    }
    const JsonValue& missions = config["ParkingMissionsConfigNode"];
    double weights = 0, sum = 0;
    for (const JsonValue& item : missions["multiplierCurve"]["items"].Items()) {
        weights += item["weight"].Number();
        sum += item["weight"].Number() * item["value"].Number();
    }
    // The mean of the curve by weight: values 2 and 4 with weights 3 and 1 give (6 + 4) / 4 = 2.5.
    // Without weights the multiplier keeps its earlier value, which avoids a division by zero.
    if (weights > 0) multiplier = sum / weights;
    multipliersADay = int(missions["maxNumberOfDoubleRewardsDaily"].Integer());
    rent = int(
        Find(config["TimersConfig"]["timers"], "ID", ".RentCarTimer")["baseSettings"]["amount"].Integer());
    income = int(config["lotmark_MiscConfig"]["BaseIdleIncome"].Integer());
    incomeMinutes = int(config["PlayerProfileConfigKey"]["idleBonusGeneratingRateM"].Integer());
    dropMinutes = int(config["DropLootCrateConfigNode"]["timeBetweenVideosInMinutes"].Integer());
    dropSocialPoints = int(config["DropLootCrateConfigNode"]["socialPointsRewardForVideo"].Integer());
}

// Beyond its last column the table pays nothing, as in the game.
int Economy::JobPay(int medal, int missionsWon) const {
    // A medal outside the table throws, while a high count of missions does not.
    const auto& column = jobPay.at(std::size_t(medal));
    return std::size_t(missionsWon) < column.size() ? int(column[std::size_t(missionsWon)]) : 0;
}

// Unlike the pay, the share goes on with its last entry: in a column of 3, 7 missions won still
// read index 2. An empty column means the whole time, 1.
double Economy::JobShareOfTime(int medal, int missionsWon) const {
    const auto& column = jobShares.at(std::size_t(medal));
    return column.empty() ? 1 : column[std::min(std::size_t(missionsWon), column.size() - 1)];
}

} // namespace pacing
