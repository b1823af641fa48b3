#pragma once

#include "framework/core/services/CoreService.h"
#include "game/missions/scoring/BasePoints.h"

namespace Lotmark {

class LevelSettings;

// Holds the one instance of each rule. They are made at the first use, and end with the services.
class ComfortRules final : public Nembrio::CoreService {
    DESCRIBED(ComfortRules)

public:
    static const std::vector<engine::Ref<BasePoints>>& All();
    static BasePoints& Find(const engine::Class& type);
    static void Apply(const LevelSettings& level); // enables those that it scores, and disables the others

protected:
    void Initialize() override {}
    void Deinitialize() override {
        updates.End();
        rules.clear();
    }

private:
    std::vector<engine::Ref<BasePoints>> rules;
    engine::Subscription updates;
};

// Base of a rule: `CrashPoints::Instance().Enabled()`.
template <class T>
class ComfortRule : public BasePoints {
public:
    // Only for the moment: later there may be others.
    static T& Instance() { return static_cast<T&>(ComfortRules::Find(engine::ClassOf<T>())); }
};

} // namespace Lotmark
