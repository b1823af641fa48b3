#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class LotmarkMission;

// Says with the result of a mission in which the player came too late what took his time: the hint that he
// left unheeded for longest, or that he was stuck, stood or kept crashing. Who had no such trouble reads how
// far he came, and who won too late for gold its time.
class LostTime final : public engine::Component {
    DESCRIBED(LostTime)

public:
    engine::Handle<Nembrio::UI::Label> label;

    void OnCreated() override;

private:
    using Strings = std::vector<std::string>;

    // A text that tells of it, and its values.
    struct Trouble {
        std::string text;
        Strings values;
    };
    struct Delay {
        Trouble trouble;
        float from = 0, to = 0; // seconds of the level's clock
    };

    void Begin();
    void FollowClock(float now);
    void NoteFor(float seconds, Trouble trouble);
    Trouble TroubleAt(float now) const; // without a text while all goes well
    void ForgetWhatIsAhead();
    void Tell(const LotmarkMission& mission);
    void TellTimeForGold(const LotmarkMission& mission);
    void Show(const Trouble& trouble);
    static Trouble Progress();
    Trouble Longest() const;

    std::vector<Delay> delays;
    Trouble noted;                 // a hint or a crash,
    float notedUntil = 0;          // which goes on costing time until then
    float clock = 0, stoodFor = 0; // seconds
    float speed = 0;               // m/s
};

} // namespace Lotmark
