#include "engine/scene/HookCalls.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"

#include <chrono>
#include <map>

namespace engine {

namespace {

struct Cost {
    std::int64_t calls = 0;
    double seconds = 0;
};

std::map<std::pair<const Class*, std::string_view>, Cost>& Costs() {
    static auto& costs = *new std::map<std::pair<const Class*, std::string_view>, Cost>;
    return costs;
}

} // namespace

double HookCalls::Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

void HookCalls::LogFailure(Component& component, const char* hook) {
    std::string context = component.GetClass().Name() + "." + hook + " on " + component.Object().Path();
    LogException(context, std::current_exception());
}

void HookCalls::AddTime(Component& component, const char* hook, double seconds) {
    Cost& cost = Costs()[{&component.GetClass(), hook}];
    ++cost.calls;
    cost.seconds += seconds;
}

std::string HookCalls::Report() {
    std::vector<std::pair<std::string, Cost>> lines;
    for (const auto& [key, cost] : Costs()) {
        lines.emplace_back(key.first->Name() + "." + std::string(key.second), cost);
    }
    std::ranges::sort(lines,
                      [](const auto& a, const auto& b) { return a.second.seconds > b.second.seconds; });
    std::string report = "      ms    calls  hook\n";
    for (const auto& [name, cost] : lines) {
        report += Format("{0,8:0.00} {1,8}  {2}\n", cost.seconds * 1000, cost.calls, name);
    }
    return report;
}

} // namespace engine
