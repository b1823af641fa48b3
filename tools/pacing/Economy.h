#pragma once

#include "engine/base/Files.h"
#include "engine/base/JsonValue.h"

#include <array>
#include <cmath>
#include <map>

namespace pacing {

// By the ids of currencies, and of crates where they are given.
using Amounts = std::map<std::string, int>;

inline constexpr std::array rarities = {"Common", "Rare", "Legendary"};
inline constexpr std::array partKinds = {"Engine", "Gearbox", "Suspension", "Tyres"};

// So many of a currency, or of parts that chance picks from a rarity.
struct Gift {
    std::string currency, rarity;
    int least = 0, most = 0;
    double chance = 1;
};

struct Medal {
    double seconds = INFINITY; // that the run may take
    bool isForPoints = false;  // too
    Amounts pay;
};

struct Mission {
    std::string id, scene;
    std::vector<std::string> cars;       // any of them; none for a lesson
    std::vector<std::string> opensAfter; // all of them won
    std::map<std::string, int> opensAfterMedals;
    int startsADay = 0;        // 0: as many as he likes
    std::vector<Medal> medals; // bronze, silver, gold
    Amounts payAgain;          // for each time that it is won
    bool isByRules = false;    // who rushes gets bronze

    bool IsTimeTrial() const { return startsADay > 0; }
};

struct JobKind {
    std::string id;
    std::vector<std::string> cars; // none: all
    double seconds = 0;
    Amounts parts; // that come with bronze
};

struct Car {
    Amounts price;
    std::vector<Amounts> upgrades;
    int income = 0; // more for each visit to the garage, once it has all upgrades
};

struct BodyPart {
    std::string id, car;
    Amounts price;
};

struct Crate {
    int minutes = 0; // until it opens
    std::vector<Gift> gifts;
};

struct Milestone {
    std::string kind, parameter;
    int amount = 0;
    std::vector<Gift> gifts;
};

struct DailyGoal {
    std::string kind;
    double probability = 1; // within its group
    double amount = 0;
    bool isForAllOthers = false;
    Gift gift;
};

// All that the delivered configuration says of what a player can win, earn and buy.
class Economy {
public:
    explicit Economy(const engine::JsonValue& config);
    static Economy Read(const engine::Path& configFile);

    // What a job pays with this medal, from 0, after so many won missions.
    int JobPay(int medal, int missionsWon) const;
    double JobShareOfTime(int medal, int missionsWon) const;

    std::vector<Mission> career, trials;
    std::vector<JobKind> jobs;
    std::map<std::string, Car> cars;
    std::vector<BodyPart> bodyParts;
    std::map<std::string, Crate> crates;
    std::vector<std::string> crateOrder;
    std::vector<Milestone> milestones;
    std::vector<std::vector<DailyGoal>> dailyGoals; // one of each group
    std::vector<Gift> dailyRewards;
    std::vector<Gift> freeGifts;
    std::map<std::string, int> prices; // of what the shop sells for Gold, Diamonds or SocialPoints

    int rent = 0;          // Gold for the truck
    int income = 0;        // Gold for each visit to the garage
    int incomeMinutes = 0; // between two of them
    int dropMinutes = 0;   // between two free crates from the sky
    int dropSocialPoints = 0;
    double multiplier = 1; // of a pay, for a short wait
    int multipliersADay = 0;

private:
    void ReadMissions(const engine::JsonValue& config);
    void ReadJobs(const engine::JsonValue& config);
    void ReadShop(const engine::JsonValue& config);
    void ReadCrates(const engine::JsonValue& config);
    void ReadGoals(const engine::JsonValue& config);
    void ReadOffers(const engine::JsonValue& config);

    std::array<std::vector<double>, 3> jobPay, jobShares;
};

} // namespace pacing
