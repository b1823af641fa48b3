/*
 * Turns stored type names back into classes and looks classes up by what they derive from. The
 * small classes at the top are the material: one has former names, the others form a family with a
 * concrete, an abstract and a doubly derived member. The tests resolve names from a table, add a
 * former name at run time, list the family under several options and create members by name.
 */
#include "framework/core/utilities/ReflectionUtility.h"

#include "framework/core/properties/SmartProperty.h"
#include "tests/support/EngineTest.h"

namespace {

using namespace engine;
using Nembrio::SmartProperty;
using Nembrio::Utility::ReflectionUtility;

struct Car {
    int wheels = 4;
};
class Driver : public Described {
    DESCRIBED(Driver)
};
class TaxiDriver final : public Driver {
    DESCRIBED(TaxiDriver)
};
class Licensed {
public:
    virtual ~Licensed() = default;
};
// The pure method makes this class abstract and the second base makes it excludable, so the
// listing test can leave it out for either reason.
class Examiner : public Driver, public Licensed {
    DESCRIBED(Examiner)
public:
    virtual void Examine() = 0;
};

// The first former name stands alone and is accepted with different assemblies; the second
// includes its assembly, Old, and is not found without it.
DESCRIBE(Car) {
    c.Name("Tests.Car").Formerly("Tests.Coach").Formerly("Tests.Cart, Old").FIELD(wheels);
}
DESCRIBE(Driver) {
    c.Name("Tests.Driver").Base<Described>();
}
DESCRIBE(TaxiDriver) {
    c.Name("Tests.TaxiDriver").Base<Driver>();
}
DESCRIBE(Licensed) {}
DESCRIBE(Examiner) {
    c.Name("Tests.Examiner").Base<Driver, Licensed>();
}

class ReflectionUtilityTest : public EngineTest {};

TEST_F(ReflectionUtilityTest, UnderstandsStoredNames) {
    const Class* property = &ClassOf<SmartProperty<int>>();
    const Class* list = &ClassOf<std::vector<Car>>();
    const Class* array = &ClassOf<std::array<Car, 2>>();
    // Version, culture and key token don't hinder a match, but a wrong assembly after the current
    // name does. Former names also count inside array brackets and as generic arguments, as in the
    // list of Tests.Cart, Old.
    const std::pair<const char*, const Class*> cases[] = {
        {"Tests.Car", &ClassOf<Car>()},
        {"Tests.Car, Tests", &ClassOf<Car>()},
        {"Tests.Car, Tests, Version=1.0.0.0, Culture=neutral, PublicKeyToken=null", &ClassOf<Car>()},
        {"Tests.Coach", &ClassOf<Car>()},
        {"Tests.Coach, Anything", &ClassOf<Car>()},
        {"Tests.Cart, Old", &ClassOf<Car>()},
        {"Tests.Cart", nullptr},
        {"Tests.Car, Elsewhere", nullptr},
        {"Tests.Coach[], Old", array},
        {"Nembrio.SmartProperty`1[[int, Base]], Nembrio", property},
        {"Nembrio.SmartProperty`1[[int, Base]], Core", property},
        {"list`1[[Tests.Cart, Old, Version=1.0.0.0]], Base", list},
        {"", nullptr},
    };
    for (const auto& [name, type] : cases) {
        EXPECT_EQ(ReflectionUtility::GetTypeIncludingFormerNames(name), type) << name;
    }
    // Three ways to fail, each with its own message: an unknown argument, brackets in the wrong
    // order, and no assembly after the closing brackets. The last also has the unknown argument,
    // but the missing assembly is what gets reported.
    Expect("Unknown type 'Tests.Ship, Tests' while resolving generic type.");
    EXPECT_FALSE(ReflectionUtility::GetTypeIncludingFormerNames("list`1[[Tests.Ship, Tests]], Base"));
    Expect("Invalid generic arguments format for type 'list'");
    EXPECT_FALSE(ReflectionUtility::GetTypeIncludingFormerNames("list`1]][[, Base"));
    Expect("Generic types names are required to have assembly name specified");
    EXPECT_FALSE(ReflectionUtility::GetTypeIncludingFormerNames("list`1[[Tests.Ship, Tests]]"));
}

TEST_F(ReflectionUtilityTest, TakesTheSameFormerNameTwiceButNotForAnotherClass) {
    // Repeating the same pair is harmless; only giving the name to another class throws. The
    // lookup at the end shows that the refused call did not take the name away from its first
    // owner.
    ReflectionUtility::AddFormerTypeName(ClassOf<Car>(), "Tests.Wagon");
    ReflectionUtility::AddFormerTypeName(ClassOf<Car>(), "Tests.Wagon");
    EXPECT_THROW(ReflectionUtility::AddFormerTypeName(ClassOf<Driver>(), "Tests.Wagon"),
                 std::invalid_argument);
    EXPECT_EQ(ReflectionUtility::GetTypeIncludingFormerNames("Tests.Wagon, Tests"), &ClassOf<Car>());
}

TEST_F(ReflectionUtilityTest, ListsWhatDerivesFromAClass) {
    using List = std::vector<const Class*>;
    // Without options both the abstract Examiner and Driver itself are left out. The lists are
    // compared in order too.
    EXPECT_EQ(ReflectionUtility::GetInheritingTypes(ClassOf<Driver>()), List{&ClassOf<TaxiDriver>()});
    EXPECT_EQ(ReflectionUtility::GetInheritingTypes(ClassOf<Driver>(),
                                                    {.includeAbstract = true, .includeBaseType = true}),
              (List{&ClassOf<Driver>(), &ClassOf<Examiner>(), &ClassOf<TaxiDriver>()}));
    // Abstract classes are wanted here, so it is the exclusion alone that removes Examiner.
    EXPECT_EQ(
        ReflectionUtility::GetInheritingTypes(
            ClassOf<Driver>(), {.includeAbstract = true, .excludingDerivingFrom = {&ClassOf<Licensed>()}}),
        List{&ClassOf<TaxiDriver>()});
    // A name may lead to a class derived from the requested one, but not the other way round: a
    // Driver is no TaxiDriver.
    EXPECT_TRUE(ReflectionUtility::CreateInstance<Driver>("Tests.TaxiDriver"));
    EXPECT_FALSE(ReflectionUtility::CreateInstance<TaxiDriver>("Tests.Driver"));
}

} // namespace
