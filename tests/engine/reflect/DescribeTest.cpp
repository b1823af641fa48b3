/*
 * Describes a handful of small types to the reflection registry and then reaches them purely
 * through it, by class name, field name, method name and held value. The DESCRIBE blocks supply
 * the names and members, which Registry::DescribeAll takes in before a test body runs. Most tests
 * go through a Place that points at the data of a live Wheel, so what is written as text through
 * the Place can be read back from the ordinary C++ members.
 */
#include "engine/reflect/Describe.h"

#include "engine/base/OrderedMap.h"

#include <gtest/gtest.h>

namespace {

using namespace engine;

// The initialiser runs before main, which puts the module in place for the qualified name
// "Kordyn.Wheel, Tests"; nothing reads the variable itself.
[[maybe_unused]] const bool hasModule = Registry::AddModule("tests", "", "Tests");

enum class Surface { Road, Grass = 4 };

struct Tyre {
    float grip = 1;
    std::vector<int> pressures;
    // Compares member by member, so a Tyre whose grip is NaN is not even equal to itself.
    bool operator==(const Tyre&) const = default;
};

class Named {
public:
    virtual ~Named() = default;
    virtual std::string Title() const = 0;
};

class Part : public Described {
    DESCRIBED(Part)
public:
    float mass = 2;
    Ref<Part> spare;
};

// Named comes first, so in the usual layouts the Part inside a Wheel does not start at the Wheel's
// own address. Reaching mass or spare from a Wheel needs that offset added.
class Wheel : public Named, public Part {
    DESCRIBED(Wheel)
public:
    std::string Title() const override { return "wheel"; }
    int Puncture(int count) { return punctures += count; }
    static std::string Maker() { return "us"; }

    Tyre tyre;
    Surface surface = Surface::Road;
    OrderedMap<std::string, Tyre> others;
    std::optional<float> camber;

private:
    int punctures = 0;
};

DESCRIBE(Surface) {
    c.VALUE(Road).VALUE(Grass);
}
DESCRIBE(Tyre) {
    c.FIELD(grip).FIELD(pressures);
}
DESCRIBE(Named) {}
DESCRIBE(Part) {
    c.Base<Described>().FIELD(mass).FIELD(spare);
}
DESCRIBE(Wheel) {
    c.Name("Kordyn.Wheel").Formerly("Kordyn.OldWheel").Base<Named, Part>();
    // Private and Formerly apply to the field named just before them: "holes" is an old name of
    // punctures.
    c.FIELD(tyre).FIELD(surface).FIELD(others).FIELD(camber).FIELD(punctures).Private().Formerly("holes");
    c.METHOD(Puncture).METHOD(Maker);
}

class DescribeTest : public testing::Test {
protected:
    // The members below are built before this runs, and it runs again for each test, so
    // DescribeAll has to bear repeated calls.
    void SetUp() override { Registry::DescribeAll(); }
    Ref<Wheel> wheel = Make<Wheel>();
    Place place{&ClassOf<Wheel>(), wheel->Data()};
};

TEST_F(DescribeTest, FindsClassesByEachOfTheirNames) {
    for (const char* name : {"Kordyn.Wheel", "Kordyn.Wheel, Tests", "Kordyn.OldWheel"}) {
        EXPECT_EQ(Registry::Find(name), &ClassOf<Wheel>()) << name;
    }
    EXPECT_EQ(Registry::FindShort("Wheel"), &ClassOf<Wheel>());
    EXPECT_EQ(ClassOf<std::vector<std::int32_t>>().Name(), "list`1[[int, Base]]");
    EXPECT_TRUE(Registry::Create<Named>("Kordyn.Wheel"));
    EXPECT_FALSE(Registry::Create<Wheel>("Part"));
    // A former name belongs to one class: giving it to another is refused, while repeating the
    // same pair is accepted.
    EXPECT_FALSE(Registry::AddFormerName("Kordyn.OldWheel", ClassOf<Part>()));
    EXPECT_TRUE(Registry::AddFormerName("Kordyn.OldWheel", ClassOf<Wheel>()));
}

// Saves hold these names: they may never change.
TEST_F(DescribeTest, BuiltInClassesKeepTheirStoredNames) {
    // The number after the backtick counts the type arguments, and each argument carries its own
    // module. An array's length is not part of its name.
    const std::pair<const Class*, std::string> names[] = {
        {&ClassOf<bool>(), "bool"},
        {&ClassOf<std::int8_t>(), "sbyte"},
        {&ClassOf<std::uint8_t>(), "byte"},
        {&ClassOf<std::int16_t>(), "short"},
        {&ClassOf<std::uint16_t>(), "ushort"},
        {&ClassOf<std::int32_t>(), "int"},
        {&ClassOf<std::uint32_t>(), "uint"},
        {&ClassOf<std::int64_t>(), "long"},
        {&ClassOf<std::uint64_t>(), "ulong"},
        {&ClassOf<float>(), "float"},
        {&ClassOf<double>(), "double"},
        {&ClassOf<char16_t>(), "char"},
        {&ClassOf<std::string>(), "string"},
        {&ClassOf<const Class*>(), "class"},
        {&ClassOf<Described>(), "object"},
        {&ClassOf<std::array<int, 2>>(), "int[]"},
        {&ClassOf<OrderedMap<std::string, int>>(), "map`2[[string, Base],[int, Base]]"}};
    for (const auto& [type, name] : names) EXPECT_EQ(type->StoredName(), name + ", Base");
    for (std::string name : {"datetime", "timespan", "guid", "vector2", "vector3", "intvector2", "color",
                             "rect", "curve", "gradient"}) {
        EXPECT_TRUE(Registry::Find(name + ", Base")) << name;
    }
}

TEST_F(DescribeTest, WalksAndChangesFieldsInPlace) {
    EXPECT_TRUE(place.Member("mass").AssignText("7.5"));
    EXPECT_TRUE(place.Member("surface").AssignText("grass"));
    EXPECT_FALSE(place.Member("surface").AssignText("gravel"));
    // The list starts empty; true lets Item grow it to reach index 2, which gives {0, 0, 3}.
    EXPECT_TRUE(place.Member("tyre").Member("pressures").Item(2, true).AssignText("3"));
    EXPECT_TRUE(place.Member("others").Entry("winter", true).Member("grip").AssignText("0.5"));
    EXPECT_TRUE(place.Member("camber").AssignText("-2"));
    EXPECT_TRUE(place.Member("holes").AssignText("4"));
    EXPECT_EQ(wheel->mass, 7.5f);
    EXPECT_EQ(wheel->surface, Surface::Grass);
    EXPECT_EQ(wheel->tyre.pressures, (std::vector{0, 0, 3}));
    EXPECT_EQ(wheel->others.At("winter").grip, 0.5f);
    EXPECT_EQ(wheel->camber, -2.0f);
    // Adding 0 punctures returns the private counter unchanged, so it shows the 4 written under
    // the old name.
    EXPECT_EQ(wheel->Puncture(0), 4);
}

TEST_F(DescribeTest, CallsMethodsByName) {
    const Class* one[] = {&ClassOf<int>()};
    Value argument = Value::Of(3);
    EXPECT_EQ(ClassOf<Wheel>().FindMethod("Puncture", one)->call(wheel.Get(), {&argument, 1}).Get<int>(), 3);
    EXPECT_EQ(ClassOf<Wheel>().FindMethod("Maker", {})->call(nullptr, {}).Get<std::string>(), "us");
    // The parameter types are part of the search, so the right name with no parameters finds
    // nothing.
    EXPECT_FALSE(ClassOf<Wheel>().FindMethod("Puncture", {}));
}

TEST_F(DescribeTest, ValuesCompareByWhatTheyHold) {
    float nan = std::numeric_limits<float>::quiet_NaN();
    Value a = Value::Of(Tyre{nan, {1, 2}});
    Value b = a;
    // Tyre's own operator would call these different because of the NaN; a Value must still equal
    // its copy and share its hash.
    EXPECT_EQ(a, b);
    EXPECT_EQ(a.Hash(), b.Hash());
    b.AsPlace().Member("pressures").Item(0).AssignText("9");
    EXPECT_NE(a, b);
    EXPECT_NE(Value::Of(1), Value::Of(1.0f));
    EXPECT_EQ(Value::Of(wheel), Value::Of(Ref<Wheel>(wheel)));
    EXPECT_THROW(a.Get<int>(), std::logic_error);
}

TEST_F(DescribeTest, ReferencesTakeOnlyFittingObjects) {
    Ref<Part> part = Make<Part>();
    EXPECT_TRUE(place.Member("spare").Assign(Value::Of(part)));
    EXPECT_EQ(wheel->spare, part);
    // A plain Part is no Wheel, so a reference to Wheel must refuse it.
    EXPECT_FALSE((Place{&ClassOf<Ref<Wheel>>(), &wheel}).Assign(Value::Of(part)));
    EXPECT_EQ(place.Member("spare").Inside().type, &ClassOf<Part>());
}

} // namespace
