#pragma once

#include "engine/base/JsonValue.h"

#include <functional>
#include <span>

namespace partners {

// What all simulated partners share: the list of the calls that they received, their settings from
// content/Partners/partners.json, and answers that come later.
class SimulatedPartner {
public:
    static std::span<SimulatedPartner* const> All(); // that were asked for anything, in that order

    const std::string name;
    std::vector<std::string> calls; // each with its arguments, oldest first
    double answerSeconds = 0;       // until it answers the player's wishes

protected:
    explicit SimulatedPartner(std::string name);
    ~SimulatedPartner();
    SimulatedPartner(const SimulatedPartner&) = delete;

    template <class... A>
    void Note(std::string call, const A&... arguments) {
        ((call += " " + InWords(arguments)), ...);
        calls.push_back(std::move(call));
    }

    // Runs the action after so many seconds of real time, in the next frame at the earliest, also while the
    // game is paused. The partner must outlive it.
    static void Later(double seconds, std::function<void()> action);
    void InItsTime(std::function<void()> answer) const { // at once unless it is slow
        answerSeconds > 0 ? Later(answerSeconds, std::move(answer)) : answer();
    }

    engine::JsonValue settings; // an object; none without an entry

private:
    static std::string InWords(const std::string& text) { return text; }
    static std::string InWords(const char* text) { return text; }
    static std::string InWords(bool isTrue) { return isTrue ? "true" : "false"; }
    static std::string InWords(double number) { return engine::JsonValue(number).Write(); }
    static std::string InWords(int number) { return std::to_string(number); }
    static std::string InWords(const engine::JsonValue& value) { return value.Write(); }
    static std::string InWords(const std::vector<std::string>& texts);
    static std::string InWords(const std::vector<std::pair<std::string, std::string>>& values);
};

} // namespace partners
