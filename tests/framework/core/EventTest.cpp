/*
 * Builds objects from template text in which a slider's event lists calls by target or class and
 * by method name. Fires the event once and compares what the calls appended to a static string.
 * Nothing empties that string, so a further test that fires such calls would also find the text of
 * this one.
 */
#include "framework/core/events/Event.h"

#include "engine/base/Format.h"
#include "framework/core/events/EventParameterComponent.h"
#include "tests/support/EngineTest.h"

namespace Nembrio::Events {

namespace {

class Volume final : public engine::Component {
    DESCRIBED(Volume)

public:
    void SetSteps(int steps) { told += engine::Format("steps {0};", steps); }
    void SetShare(float share) { told += engine::Format("share {0};", share); }
    void Break() { throw std::runtime_error("broken action"); }
    static void Play(engine::Handle<EventParameterComponent> sound) {
        told += "play " + sound->Object().Name() + ";";
    }

    inline static std::string told;
};

class Slider final : public engine::Component {
    DESCRIBED(Slider)

public:
    Event<float> onValueChanged;
};

DESCRIBE(Volume) {
    // The template calls Play through the former name, which must still lead to this class.
    c.Name("Tests.Volume").Formerly("Tests.Loudness").Base<engine::Component>();
    c.METHOD(SetSteps).METHOD(SetShare).METHOD(Break).METHOD(Play);
}
DESCRIBE(Slider) {
    c.Name("Tests.Slider").Base<engine::Component>().FIELD(onValueChanged);
}

class EventActionTest : public engine::EngineTest {};

TEST_F(EventActionTest, CallMethodsThatDesignersName) {
    auto root = FromText(R"(
        <template><object name="Root">
            <Tests.Slider><onValueChanged>
                <call target="Volume" method="SetSteps" int="7"/>
                <call target="Volume" method="SetShare" passes="true"/>
                <call target="Volume" method="Break"/>
                <call target="Lost" method="SetSteps" int="8"/>
                <call class="Tests.Loudness" method="Play" object="Click"/>
                <call class="Nembrio.LogEvents" method="Warning" string="moved"/>
            </onValueChanged></Tests.Slider>
            <object name="Volume"><Tests.Volume/></object>
            <object name="Lost"><Tests.Volume/></object>
            <object name="Click"><Nembrio.Events.EventParameterComponent/></object>
        </object></template>)");
    // Destroyed only after the template is read, so the call had a target then and lacks one when
    // the event fires.
    root->Child("Lost")->DestroyNow();
    Expect("broken action");
    Expect("a call of SetSteps has lost its target");
    Expect("moved");
    // The 0.5 reaches only SetShare, whose call passes the event's value on; SetSteps gets its
    // fixed 7.
    root->Get<Slider>()->onValueChanged.Execute(0.5f);
    // Play comes after Break, so a throwing call must not stop the later ones.
    EXPECT_EQ(Volume::told, "steps 7;share 0.5;play Click;");
}

} // namespace

} // namespace Nembrio::Events
