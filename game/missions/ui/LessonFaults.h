#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// Lists with a lesson's result which rules the player broke. What he has rewound never happened.
class LessonFaults final : public engine::Component {
    DESCRIBED(LessonFaults)

public:
    engine::Handle<Nembrio::UI::Label> label; // its text has a place for the names; hidden without any

    void OnCreated() override;

private:
    struct Fault {
        std::string rule; // the key of its name
        float time = 0;   // seconds of the level's clock
    };

    void ForgetWhatIsAhead();
    void ShowList();

    std::vector<Fault> faults;
};

} // namespace Lotmark
