#pragma once

#include "engine/base/Random.h"
#include "tools/pacing/Measures.h"

#include <set>

namespace pacing {

enum class NewsKind { Mission, Car, Job, TimeTrial, Upgrade, BodyPart, Milestone };

// What a player met or reached for the first time.
struct News {
    double minute; // of play
    NewsKind kind;
    std::string what;

    bool IsBig() const { return kind <= NewsKind::TimeTrial; }
};

// How long a mission took him, with all tries until he won it.
struct Hold {
    std::string mission;
    double minutes;
    int tries;
};

// What a player has at one moment.
struct Belongings {
    int gold, missions, cars, upgrades;
};

// One imagined player, who lives through his days by the rules of the game. He drives the missions in their
// order, earns what the next car costs, and treats himself now and then.
class Player {
public:
    Player(const Economy& economy, const Measures& measures, const DrivingSkill& skill, std::uint32_t seed);

    bool takesOffers = false; // whatever is free for a short wait

    void Live(const std::vector<int>& minutesOfDays);

    int Has(const std::string& currency) const;
    int Upgrades() const;
    double Minutes() const { return played; }

    std::vector<News> news;
    std::vector<Hold> holds;
    std::vector<Belongings> everyTenMinutes;
    std::map<std::string, int> medals; // of the career, from 1
    std::vector<std::string> cars;
    int milestones = 0;
    std::optional<double> careerWon, allBought; // minutes of play

private:
    struct Goal {
        const DailyGoal* goal;
        std::map<std::string, double> deedsBefore;
        bool isReached = false;
    };

    // Time, luck and the diary
    void Spend(double minutes);
    bool Chance(double probability) { return random.Value() < probability; }
    template <class T>
    const T& Any(const std::vector<T>& list) {
        return list[std::size_t(random.Range(0, int(list.size())))];
    }
    double Bell(); // a number around 0, mostly less than 1 away
    void Meet(NewsKind kind, const std::string& what);
    void Did(std::initializer_list<const char*> goals);

    // Money
    void Give(const std::string& currency, int amount);
    void Give(const Amounts& pay);
    void Give(const Gift& gift);
    std::string AnyPart(const std::string& rarity);
    std::map<std::string, int> MissingSets(const Amounts& price) const; // of four parts, by rarity
    int GoldFor(const Amounts& price) const; // with the sets of parts that he lacks
    bool Buy(const Amounts& price, int goldToKeep = 0);
    bool BuyCar(const std::string& car, int goldToKeep = 0);
    std::string Cheapest(const std::vector<std::string>& of) const;
    bool BuyTreats(int goldToKeep);
    void BuyUpgrades(const std::string& car, int goldToKeep, int& bought);
    bool HasAll() const;

    // Crates and goals
    void TakeCrate(const std::string& crate);
    std::string NextCrate() { return economy.crateOrder[crateOrder++ % economy.crateOrder.size()]; }
    void Open(const std::string& crate);
    void SeeToTheCrates();
    void OrderCrates();
    void GrabFreeDrop();
    void TakeFreeGifts();
    bool IsReached(const Milestone& milestone) const;
    void ClaimMilestones();
    void DrawDailyGoals();
    void ClaimDailyGoals();

    // Driving
    bool Fits(const Mission& mission) const;
    bool IsOpen(const Mission& mission) const;
    std::vector<const Mission*> OpenMissions() const;
    std::string NeededCar() const;
    double RunTime(double seconds, double pace);
    double RunTime(const Mission& mission);
    int MedalFor(const Mission& mission, double seconds); // 0: lost
    bool Drive(const Mission& mission, bool isAgain = false);
    void DriveTrial(const Mission& trial);
    void DoJob();
    void Multiply(int gold);

    // What he does next
    void Go();
    void CraftTheFirstCar();
    void PursueTheCareer(const std::vector<const Mission*>& open);
    void PlayOn();
    void Earn();
    const Mission* NextTrial();
    const Mission* MissedMedal();

    const Economy& economy;
    const Measures& measures;
    const DrivingSkill& skill;
    engine::Random random;

    double now = 0, played = 0, left = 0; // minutes of the world, of play, and of today's play
    int day = 0, multipliedToday = 0;
    Amounts money;
    std::map<std::string, int> upgrades; // by car
    std::set<std::string> bodyParts;
    std::map<std::string, double> deeds; // by the kinds of goals that count them
    std::set<std::pair<NewsKind, std::string>> met;

    std::vector<std::string> shelf; // crates, of which the first opens
    std::optional<double> firstOpensAt;
    std::size_t crateOrder = 0;
    double freeCrateAt = 0, incomeAt = 0, freeDropAt = 0;
    std::vector<Goal> dailyGoals;

    std::map<std::string, int> tries, trialsToday;
    std::map<std::string, double> triedFor; // minutes of play
    std::string lostLast;
};

} // namespace pacing
