/*
 * Sets values in observable properties and checks who is told, in which order and with what. It
 * covers values that are hard to compare, a handler that drops the property in the middle of a
 * notification, and properties that are found, created and filled by their stored type name alone.
 */
#include "framework/core/properties/SmartProperty.h"

#include "engine/base/Format.h"
#include "engine/base/Vector3.h"
#include "tests/support/EngineTest.h"

#include <gtest/gtest.h>

namespace Nembrio {

namespace {

class SmartPropertyTest : public engine::EngineTest {};

template <class T>
int CountChanges(SmartProperty<T>& property, const T& value) {
    int changes = 0;
    // The subscription is declared after the counter its handler writes to, so it is gone first
    // when the function returns.
    engine::Subscription kept = property.ValueChanged.Add([&](const T&) { ++changes; });
    property.SetValue(value);
    return changes;
}

TEST_F(SmartPropertyTest, TellsOnlyOfRealChanges) {
    // NaN is unequal to itself, so a plain comparison would report a change each time the same
    // value is set.
    float nan = std::numeric_limits<float>::quiet_NaN();
    SmartProperty<float> number(nan);
    EXPECT_EQ(CountChanges(number, nan), 0);
    EXPECT_EQ(CountChanges(number, 1.0f), 1);

    SmartProperty<engine::Vector3> vector(engine::Vector3(1, nan, 2));
    EXPECT_EQ(CountChanges(vector, {1, nan, 2}), 0);
    // The smallest possible step up from 2 must count, which a comparison with a tolerance would
    // miss.
    EXPECT_EQ(CountChanges(vector, {1, nan, std::nextafter(2.0f, 3.0f)}), 1);

    auto list = engine::Make<std::vector<int>>(3, 7);
    SmartProperty<engine::Ref<std::vector<int>>> shared(list);
    EXPECT_EQ(CountChanges(shared, list), 0);
    // Lists held by reference are compared by identity: another list built from the same arguments
    // is a change.
    EXPECT_EQ(CountChanges(shared, engine::Make<std::vector<int>>(3, 7)), 1);
}

TEST_F(SmartPropertyTest, TellsInOrderEvenWhenAHandlerLetsItGo) {
    auto property = engine::Make<SmartProperty<int>>(1);
    std::vector<std::string> told;
    auto first = property->ValueChanged.Add([&](int value) {
        told.push_back(engine::Format("{0}", value));
        // Gives up the test's reference while SetValue is still telling the handlers. The other
        // two must be told nevertheless, and the third checks that the property is still alive.
        property = nullptr;
    });
    auto second = property->ValueChangedFrom.Add(
        [&](int value, int previous) { told.push_back(engine::Format("{0} from {1}", value, previous)); });
    auto third = property->SmartPropertyValueChanged.Add([&](ISmartProperty& changed) {
        told.push_back(changed.ToString());
        EXPECT_FALSE(changed.IsDestroyed());
    });
    property->SetValue(2);
    // The value alone comes first, then the value with its predecessor, and last the property
    // itself, whose text is 2.
    EXPECT_EQ(told, (std::vector<std::string>{"2", "2 from 1", "2"}));
}

TEST_F(SmartPropertyTest, IsFoundAndFilledByName) {
    using engine::Registry;
    const engine::Class* type = Registry::Find("Nembrio.SmartProperty`1[[int, Base]], Nembrio");
    ASSERT_EQ(type, &engine::ClassOf<SmartProperty<int>>());
    auto property = engine::As<ISmartProperty>(type->Create());
    // Writes the stored field directly from text, as a reader would that knows only the class. The
    // value then comes out as the integer 5.
    ASSERT_TRUE(engine::Place(type, property->Data()).Member("storedValue").AssignText("5"));
    EXPECT_EQ(property->UntypedValue(), engine::Value::Of(5));
    // A float is refused rather than cut down to an integer.
    EXPECT_THROW(property->SetUntypedValue(engine::Value::Of(1.5f)), std::logic_error);
    EXPECT_TRUE(Registry::Find("Nembrio.SmartProperty`1[[timespan, Base]], Nembrio")); // used by no code
    // Names leave out how a list is held.
    EXPECT_EQ(engine::ClassOf<SmartProperty<engine::Ref<std::vector<int>>>>().StoredName(),
              "Nembrio.SmartProperty`1[[list`1[[int, Base]], Base]], Nembrio");
    // No list was given, so the reference inside is empty and has to be printed without being
    // followed.
    EXPECT_EQ(SmartProperty<engine::Ref<std::vector<int>>>().ToString(), "null");
}

} // namespace

} // namespace Nembrio
