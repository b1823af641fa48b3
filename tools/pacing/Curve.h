#pragma once

#include "tools/pacing/Player.h"

namespace pacing {

// What became of many players of one sort. All figures but the last are those of the middle one.
struct Curve {
    Curve(const Economy& economy, const Measures& measures, const DrivingSkill& skill, const Habit& habit,
          int players, bool takesOffers = false);

    std::string skill, habit;
    std::vector<Player> players;

    double missions, milestones, cars, upgrades, gold, diamonds; // in the end
    std::optional<double> secondCar, careerWon, allBought;       // minutes of play; none: not reached
    double dull;        // minutes in which nothing new was met, bought or reached, at the longest
    double dullAtFirst; // the same, of the first six hours of play
    double lastNew;     // minutes of play until the last mission, car, kind of job or time trial
    Hold worst;         // the mission that held players up for the longest, on average

    const Player& Middle() const; // by the Gold that is left
};

// A line for each sort of player, with its heads.
std::string Table(const std::vector<Curve>& curves);
// What the middle player meets in each ten minutes, and what he has by then.
std::string Diary(const Curve& curve);
// What each way of earning brings in a minute to a clean driver, early, halfway and after the career.
std::string WaysToEarn(const Economy& economy, const Measures& measures);

} // namespace pacing
