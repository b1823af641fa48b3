/*
 * Checks that templates written as XML become trees of objects, and that trees can be written
 * back. The small types up to Gate describe their fields and methods, which lets a text set and
 * call them by name, and the fixture registers the template Lamp for the texts to use. Each test
 * reads a text and inspects the objects made from it. Where a text holds mistakes, Expect names
 * the errors that reading or running it must cause.
 */
#include "engine/base/Curve.h"
#include "engine/scene/Calls.h"
#include "tests/support/EngineTest.h"

namespace {

using namespace engine;

// A plain value without the base Described: it sits directly in Gate::shifts, whereas a Part is
// held by Ref and may be of a derived class.
struct Shift {
    std::string name;
    float seconds = 0;
};
DESCRIBE(Shift) {
    c.FIELD(name).FIELD(seconds);
}

class Part : public Described {
    DESCRIBED(Part)

public:
    int price = 0;
};
DESCRIBE(Part) {
    // This name is what a text writes as tag or class. The part behind the dot is enough too: the
    // texts below use both Tests.Gate and Gate.
    c.Name("Tests.Part").FIELD(price);
}

class Spring : public Part {
    DESCRIBED(Spring)

public:
    Handle<Described> next;
};
DESCRIBE(Spring) {
    c.Name("Tests.Spring").Base<Part>().FIELD(next);
}

class Bulb : public Component {
    DESCRIBED(Bulb)

public:
    float power = 1;
    int lit = 0;
    // Adds up instead of overwriting, so that a test can tell how many calls arrived and with
    // which numbers.
    void Light(int times) { lit += times; }
    // Changes the argument and not the bulb it is called on, which proves that the object named in
    // the call was passed.
    void Watch(Handle<Bulb> other) { other->lit = 100; }
};
DESCRIBE(Bulb) {
    c.Name("Tests.Bulb").Base<Component>();
    c.FIELD(power).METHOD(Light).METHOD(Watch);
}

class Gate : public Component {
    DESCRIBED(Gate)

public:
    float speed = 30;
    Handle<SceneObject> hinge;
    Handle<Bulb> lamp;
    std::vector<Handle<Bulb>> lamps;
    std::vector<int> codes;
    std::vector<Shift> shifts;
    std::vector<Ref<Part>> parts;
    Curve ease;
    LayerMask opensFor;
    Ref<TextResource> text;
    Calls opened;
};
// A text reaches these fields by the names given here; an attribute that matches none, such as
// "sped" below, is reported as an error.
DESCRIBE(Gate) {
    c.Name("Tests.Gate").Base<Component>();
    c.FIELD(speed).FIELD(hinge).FIELD(lamp).FIELD(lamps).FIELD(codes).FIELD(shifts).FIELD(parts).FIELD(ease);
    c.FIELD(opensFor).FIELD(text).FIELD(opened);
}

// The Gate refers to Hinge and Lamp/Bulb, which come further down, so references can be resolved
// only after the whole tree has been made. The block under "use" then changes the bulb inside this
// one copy of Lamp.
constexpr const char* gateXml = R"(<template>
  <object name="Gate" layer="Chanks" position="0 0 4" rotation="0 90 0">
    <Tests.Gate speed="60" hinge="Hinge" lamp="Lamp/Bulb" codes="3 4" opensFor="Vehicle Wheel">
      <lamps><item value="Lamp/Bulb"/><item/></lamps>
      <shifts><item name="night" seconds="2.5"/></shifts>
      <parts><item price="4"/><item class="Tests.Spring" price="5" next="Hinge"/></parts>
      <ease><key time="1" value="2"/></ease>
      <opened>
        <call target="Lamp/Bulb" method="Light" int="2"/>
        <call target="Lamp/Bulb" method="Light" passes="true"/>
      </opened>
    </Tests.Gate>
    <object name="Hinge"/>
    <use template="Lamp" name="Lamp"><at path="Bulb" active="false"><Bulb power="7"/></at></use>
  </object>
</template>)";

class TemplateTest : public EngineTest {
protected:
    TemplateTest() {
        // Has to be registered before gateXml is read, since that text uses it by this name. The
        // name "Street lamp" of its root gives way to the name set at the use.
        resources.Add("Lamp", Template::FromText(R"(<template>
          <object name="Street lamp" scale="2 2 2"><object name="Bulb"><Bulb power="3"/></object></object>
        </template>)"));
    }
};

TEST_F(TemplateTest, InstancesReferOnlyIntoThemselves) {
    Ref<Template> gates = Template::FromText(gateXml);
    // The second instance is given a position of its own, which replaces the "0 0 4" of the text.
    Handle<SceneObject> all[] = {gates->Create(), gates->Create({1, 2, 3}, {})};
    for (Handle<SceneObject> object : all) {
        Handle<Gate> gate = object->Get<Gate>();
        EXPECT_EQ(gate->speed, 60);
        EXPECT_EQ(gate->hinge, object->Child("Hinge"));
        EXPECT_EQ(gate->lamp, object->Child("Lamp/Bulb")->Get<Bulb>());
        // An empty item becomes a null handle and keeps its place in the list.
        EXPECT_EQ(gate->lamps, (std::vector<Handle<Bulb>>{gate->lamp, nullptr}));
        EXPECT_EQ(gate->codes, (std::vector<int>{3, 4}));
        EXPECT_EQ(gate->shifts.at(0).seconds, 2.5f);
        // An item without a class is made as the declared type Part; the next one names
        // Tests.Spring and can therefore set "next" as well.
        EXPECT_EQ(gate->parts.at(0)->price, 4);
        EXPECT_EQ(As<Spring>(gate->parts.at(1))->next, gate->hinge);
        // The only key lies at time 1 with value 2, and the curve holds that value before it.
        EXPECT_EQ(gate->ease.Evaluate(0), 2);
        EXPECT_EQ(gate->opensFor, LayerMask::Of({"Vehicle", "Wheel"}));
        EXPECT_EQ(gate->lamp->power, 7);
        EXPECT_FALSE(gate->lamp->IsActive());
        // The scale comes from the root of Lamp and survives, as the use changes only the name and
        // the bulb.
        EXPECT_EQ(object->Child("Lamp")->Transform().LocalScale(), Vector3(2, 2, 2));
    }
    // Parts are objects behind a Ref, so a shallow copy would let two gates share one; each
    // instance must have its own.
    EXPECT_NE(all[0]->Get<Gate>()->parts[0], all[1]->Get<Gate>()->parts[0]);
    EXPECT_EQ(all[1]->Transform().Position(), Vector3(1, 2, 3));
    // The first call has its fixed argument 2, the second passes on the 40 given here: 2 + 40 =
    // 42. The other gate's lamp stays at 0, because the calls were bound to the objects of their
    // own instance.
    all[0]->Get<Gate>()->opened.Run(Value::Of(40));
    EXPECT_EQ(all[0]->Get<Gate>()->lamp->lit, 42);
    EXPECT_EQ(all[1]->Get<Gate>()->lamp->lit, 0);
    Handle<SceneObject> clone = all[0]->Clone();
    EXPECT_EQ(clone->Get<Gate>()->hinge, clone->Child("Hinge"));
}

TEST_F(TemplateTest, WrittenTreesReadBackTheSame) {
    Handle<SceneObject> object = FromText(gateXml);
    std::string written = WriteTemplate(*object);
    // Compares two written forms and not the written form with gateXml, whose layout and order the
    // writer need not keep.
    EXPECT_EQ(WriteTemplate(*FromText(written)), written);
    EXPECT_NE(written.find("codes=\"3 4\""), std::string::npos) << written;
}

TEST_F(TemplateTest, EachMistakeIsOneErrorAndTheRestWorks) {
    // The number is the line within the text, counted from the one with the template tag, so
    // adding a line to the text shifts the messages below it.
    Expect("text:3: Tests.Gate has no field sped");
    Expect("text:3: hinge: \"Hing\" is no SceneObject");
    Expect("text:4: there is no component Turbine");
    Expect("text:5: there is no template Nowhere");
    Expect("text:6: an object has no colour");
    Handle<SceneObject> object = FromText(R"(<template>
  <object>
    <Gate sped="60" hinge="Hing" speed="5"/>
    <Turbine/>
    <use template="Nowhere"/>
    <object name="Last" colour="red"/>
  </object>
</template>)");
    // The two mistakes in the same tag do not keep the correct attribute beside them from being
    // set.
    EXPECT_EQ(object->Get<Gate>()->speed, 5);
    EXPECT_TRUE(object->Child("Last"));
}

TEST_F(TemplateTest, UsedTemplatesAreChangedAtAnyDepth) {
    resources.Add("Pair", Template::FromText(R"(<template><object name="Pair">
      <use template="Lamp" name="A"/><use template="Lamp" name="B"/>
    </object></template>)"));
    Handle<SceneObject> object = FromText(R"(<template><use template="Pair">
      <at path="A/Bulb"><Bulb power="9"/><Bulb power="8"/></at>
      <at path="B/Bulb" remove="true"/>
      <at path="B"><object name="Sign"/><Gate/></at>
    </use></template>)");
    // A use without a name, even as the root, keeps the name the template gives.
    EXPECT_EQ(object->Name(), "Pair");
    std::vector<Handle<Bulb>> bulbs = object->Child("A/Bulb")->GetAll<Bulb>();
    // Lamp has one Bulb at this place. The first Bulb tag changes it from 3 to 9, the second finds
    // no counterpart and adds another with 8.
    ASSERT_EQ(bulbs.size(), 2u);
    EXPECT_EQ(bulbs[0]->power, 9);
    EXPECT_EQ(bulbs[1]->power, 8);
    EXPECT_FALSE(object->Child("B/Bulb"));
    EXPECT_TRUE(object->Child("B/Sign"));
    EXPECT_TRUE(object->Child("B")->Get<Gate>());
}

TEST_F(TemplateTest, AUsedTemplateTakesParametersComponentsAndObjects) {
    // "body" names the object that takes the child objects a user adds, while added components go
    // to the root. So the Sign of B ends up at B/Arm/Sign, but its Gate on B itself.
    resources.Add("Post", Template::FromText(R"(<template body="Arm">
      <parameter name="power"><at path="Arm"><Bulb power="{}"/></at></parameter>
      <object><object name="Arm"><Bulb/></object></object></template>)"));
    resources.Add("TallPost", Template::FromText(R"(<template><use template="Post" power="5"/></template>)"));
    Handle<SceneObject> street = FromText(R"(<template><object><Bulb/>
      <use template="TallPost" name="A"/>
      <use template="TallPost" name="B" power="$huge">
        <Gate><opened><call target="/" method="Watch" object="#Sign"/></opened></Gate>
        <object name="Sign"><Bulb/></object>
      </use>
      <use template="Post" power="$hgue"><Gate><opened><call target="#Arm" method="Watch"/></opened></Gate></use>
    </object></template>)");
    // Expect may also follow the reading, as here. An unknown name behind the dollar sign is
    // reported with the parameter it was meant for.
    Expect("text:7: power: \"$hgue\"");
    Expect("text:7: target: \"#Arm\""); // there are three
    // A gives no power, so the 5 that TallPost hands to Post counts.
    EXPECT_EQ(street->Child("A/Arm")->Get<Bulb>()->power, 5);
    // TallPost declares no parameter, yet the power given to it reaches Post and beats the 5. The
    // name $huge stands for 104.
    EXPECT_EQ(street->Child("B/Arm")->Get<Bulb>()->power, 104);
    // The target "/" is the root of the whole text, not B: only the root has the Bulb that can
    // take Watch, and "#Sign" is found by its name.
    street->Child("B")->Get<Gate>()->opened.Run();
    EXPECT_EQ(street->Child("B/Arm/Sign")->Get<Bulb>()->lit, 100);
}

TEST_F(TemplateTest, CallsTakeComponentsAsArguments) {
    Handle<SceneObject> object = FromText(R"(<template><object><Bulb/>
      <Gate><opened><call target="." method="Watch" object="Other"/><call target="." method="Sing"/></opened></Gate>
      <object name="Other"><Bulb/></object></object></template>)");
    Expect("text:2: Object has no method Sing"); // when it is read,
    Expect("has no method Sing");                // and when it runs
    // The failing second call is reported, while the first still does its work. Watch takes a
    // Bulb, so the object "Other" is turned into its Bulb.
    object->Get<Gate>()->opened.Run();
    EXPECT_EQ(object->Child("Other")->Get<Bulb>()->lit, 100);
}

} // namespace
