/*
 * Describes the sample classes to the reflection system and builds one garage full of awkward
 * values. The descriptions decide which members a serialiser gets to see. Filled gives every
 * member of the garage a value other than its default, so one that is lost in writing or reading
 * shows up in a comparison.
 */
#include "tests/framework/core/StoredSamples.h"

namespace Samples {

using engine::Make;

DESCRIBE(Gear) {
    c.VALUE(Park).VALUE(Low).VALUE(High);
}
DESCRIBE(Lap) {
    c.FIELD(number).FIELD(driver);
}
DESCRIBE(Part) {
    c.FIELD(price);
}
DESCRIBE(Axle) {
    c.Base<Part>().FIELD(wheels);
}
DESCRIBE(Towbar) {
    c.Base<Part>().FIELD(towed);
}
DESCRIBE(Garage) {
    c.FIELD(isOpen).FIELD(floor).FIELD(money).FIELD(grip).FIELD(distance).FIELD(letter).FIELD(name);
    c.FIELD(owner).FIELD(gear).FIELD(built).FIELD(best).FIELD(id).FIELD(paint).FIELD(door).FIELD(gate);
    c.FIELD(size).FIELD(laps).FIELD(parts).FIELD(spares).FIELD(score).Private().FIELD(fixed);
    // The one field marked as not stored; Filled sets it to 1, so a copy can be checked for having
    // left it at 0.
    c.FIELD(unsaved).NotStored();
}

Ref<Garage> Garage::Filled() {
    auto garage = Make<Garage>();
    garage->isOpen = true;
    garage->floor = -3;
    // Beyond the largest signed 64-bit number, about 9.2e18, but within the unsigned range.
    garage->money = 18'000'000'000'000'000'000u;
    // 2^24 - 1 takes up all 24 bits of a float's precision.
    garage->grip = 16777215.0f;
    // Gives 0.30000000000000004, which needs 17 digits to come back exactly.
    garage->distance = 0.1 + 0.2;
    garage->letter = u'\t';
    // Holds quotes, a line break, letters of two bytes and a character that takes a surrogate pair
    // in UTF-16.
    garage->name = "Łódź \"A\"\n🚗";
    // Present but empty, which is not the same as absent.
    garage->owner = "";
    garage->gear = Gear::High;
    garage->built = engine::DateTime(2024, 1, 2, 3, 4, 5);
    garage->best = engine::TimeSpan::FromSeconds(61.5);
    garage->id = *engine::Guid::Parse("01234567-89ab-cdef-0123-456789abcdef");
    garage->paint = {0, 255};
    garage->door = garage->gate = {1, 2.5f, -3};
    garage->size = {4, 6};
    garage->laps = {{7, "Ann"}, {7, "Ann"}};
    auto axle = Make<Axle>();
    axle->wheels = 4;
    auto towbar = Make<Towbar>();
    towbar->price = 9;
    // The same axle is also in parts and spares, so one object is referred to from three places.
    towbar->towed = axle;
    garage->parts = {axle, nullptr, towbar};
    garage->spares.Add(Gear::High, axle);
    garage->score = Make<Nembrio::SmartProperty<Ref<std::vector<int>>>>(Make<std::vector<int>>(2, 8));
    garage->fixed.price = 11;
    garage->unsaved = 1;
    return garage;
}

} // namespace Samples
