/*
 * Declares a garage and its contents, which between them cover numbers, text, optional values,
 * containers, references and polymorphic objects. The garage holds parts both by value and through
 * references to an abstract base, and a towbar can refer to a further part, so the data forms a
 * graph and not just a tree. The defaults matter as well, since they are what remains when a
 * stored field is missing.
 */
#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Guid.h"
#include "engine/base/Vector3.h"
#include "framework/core/properties/SmartProperty.h"
#include "framework/core/serialization/IDeserializationCallback.h"

// Classes that the tests of both serialisers store.
namespace Samples {

using engine::Ref;

enum class Gear : std::int32_t { Park = 0, Low = 1, High = 2 };

// A plain value without the Described base, so it carries no class of its own at run time.
struct Lap {
    int number = 1;
    std::string driver;
};

class Part : public engine::Described {
    DESCRIBED(Part)

public:
    // Makes the class abstract: a reader can't create a Part and has to know which derived class
    // was stored.
    virtual int Wheels() const = 0;
    int price = 5;
};

class Axle : public Part {
    DESCRIBED(Axle)

public:
    int Wheels() const override { return wheels; }
    int wheels = 2;
};

class Towbar : public Part, public Nembrio::Serialization::IDeserializationCallback {
    DESCRIBED(Towbar)

public:
    int Wheels() const override { return 0; }
    // Notes the price as it is at the time of the call. The list thus tells how often the callback
    // came and whether the price had been read by then.
    void OnDeserialization() override { pricesWhenRead.push_back(price); }
    Ref<Part> towed;
    // Left out of the description, so it is not stored with the towbar.
    std::vector<int> pricesWhenRead;
};

// Something of every kind.
class Garage : public engine::Described {
    DESCRIBED(Garage)

public:
    static Ref<Garage> Filled();

    bool isOpen = false;
    std::int8_t floor = 0;
    std::uint64_t money = 0;
    float grip = 0;
    double distance = 0;
    char16_t letter = 0;
    // Not empty, so a field that is missing can be told from one stored as an empty text.
    std::string name = "garage";
    std::optional<std::string> owner;
    Gear gear = Gear::Low;
    engine::DateTime built;
    engine::TimeSpan best;
    engine::Guid id;
    engine::Bytes paint;
    engine::Vector3 door, gate;
    std::array<int, 2> size{};
    std::vector<Lap> laps;
    std::vector<Ref<Part>> parts;
    engine::OrderedMap<Gear, Ref<Part>> spares;
    // Held through the interface, so the declared type doesn't tell what kind of value is inside.
    Ref<Nembrio::ISmartProperty> score;
    Towbar fixed;
    int unsaved = 0;
};

} // namespace Samples
