/*
 * Keeps a list of the living partners and a queue of delayed actions, both common to all partners.
 * Later sorts an action into the queue by its due time; RunDue, which the first call of Later adds
 * to the frame, takes out and runs what is due.
 */
#include "pluginmanager/partners/SimulatedPartner.h"

#include "engine/base/Clock.h"
#include "engine/base/Guarded.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"
#include "pluginmanager/partners/Documents.h"

namespace partners {

using namespace engine;

namespace {

struct Waiting {
    double time = 0;
    std::function<void()> action;
};

// Never freed, so both lists still exist while static objects are destroyed at exit.
std::vector<SimulatedPartner*>& partners = *new std::vector<SimulatedPartner*>;
std::vector<Waiting>& waiting = *new std::vector<Waiting>; // soonest first

void RunDue() {
    std::size_t due = 0;
    while (due < waiting.size() && waiting[due].time <= Clock::RealTime()) ++due;
    // Moved out before any of them runs, because an action may call Later and so change the queue.
    // What it adds waits for the next frame.
    std::vector<Waiting> now(std::move_iterator(waiting.begin()), std::move_iterator(waiting.begin() + due));
    waiting.erase(waiting.begin(), waiting.begin() + due);
    for (const Waiting& one : now) Guarded("a simulated partner", one.action);
}

} // namespace

// The settings are looked up by this->name, since the parameter has been moved from by then.
SimulatedPartner::SimulatedPartner(std::string name)
    : name(std::move(name)), settings(ReadDocument("partners.json")[this->name]) {
    partners.push_back(this);
}

SimulatedPartner::~SimulatedPartner() {
    std::erase(partners, this);
}

std::span<SimulatedPartner* const> SimulatedPartner::All() {
    return partners;
}

void SimulatedPartner::Later(double seconds, std::function<void()> action) {
    [[maybe_unused]] static const bool isAdded = [] {
        Frame::Add(Frame::Input, -20, RunDue, true);
        return true;
    }();
    if (application.IsQuitting()) return action(); // there is no later
    double time = Clock::RealTime() + seconds;
    // Behind equal times, so actions due together run in the order of their calls.
    auto after = std::ranges::upper_bound(waiting, time, {}, &Waiting::time);
    waiting.insert(after, {time, std::move(action)});
}

std::string SimulatedPartner::InWords(const std::vector<std::string>& texts) {
    std::string all;
    for (const std::string& text : texts) all += (all.empty() ? "" : ", ") + text;
    return "[" + all + "]";
}

std::string SimulatedPartner::InWords(const std::vector<std::pair<std::string, std::string>>& values) {
    std::string all;
    for (const auto& [name, value] : values) all += (all.empty() ? "" : ", ") + name + ": " + value;
    return "{" + all + "}";
}

} // namespace partners
