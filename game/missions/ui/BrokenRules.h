#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class LotmarkMission;

// Lists with the result which rules the player broke, after a lesson and where they have cost him gold or the
// mission. What he has rewound never happened.
class BrokenRules final : public engine::Component {
    DESCRIBED(BrokenRules)

public:
    engine::Handle<Nembrio::UI::Label> label; // its text has a place for the names; hidden without any

    void OnCreated() override;

private:
    struct Fault {
        std::string rule; // the key of its name
        float time = 0;   // seconds of the level's clock, at the first time
    };

    void Note(const std::string& rule);
    void ForgetWhatIsAhead();
    void ShowList(const LotmarkMission& mission);

    std::vector<Fault> faults;
};

} // namespace Lotmark
