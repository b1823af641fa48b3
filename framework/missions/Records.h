#pragma once

#include "engine/reflect/Describe.h"
#include "framework/core/properties/SmartProperty.h"

namespace Nembrio::Missions {

void LogUnsupportedRecord(const char* kind, const engine::Described& record, const engine::Described& holder);

// Gives a mission, objective, requirement or reward a record of the class T, whatever a save hands it.
template <class Base, class T>
class WithRecord : public Base {
public:
    using Base::Base;

    T& GetData() const override { return *data; }
    void SetData(engine::Ref<typename Base::Record> given) override {
        data = engine::As<T>(given);
        if (given && !data) LogUnsupportedRecord(Base::RecordKind, *given, *this);
        if (!data) data = engine::Make<T>();
    }

protected:
    engine::Ref<T> data = engine::Make<T>();
};

// Hands a part the entry under its identifier, and keeps there the record that the part then uses.
template <class Part, class Record>
void BindEntry(Part& part, engine::OrderedMap<std::string, engine::Ref<Record>>& entries) {
    engine::Ref<Record>& entry = entries[part.Identifier()];
    part.SetData(entry);
    entry = engine::Ref<Record>(&part.GetData());
}

// A property in the container of the missions; none when its key has another type.
engine::Ref<ISmartProperty> MissionProperty(const std::string& key, const engine::Class& valueType);

// The property in which one record is saved. The data service may replace its value at any time.
template <class T>
class SavedRecord {
public:
    using Property = SmartProperty<engine::Ref<T>>;

    // `take` gets the stored record, which may be none, now and after each replacement. What it answers is
    // stored.
    void Bind(const std::string& key, std::function<T&(engine::Ref<T> stored)> take) {
        property = engine::As<Property>(MissionProperty(key, engine::ClassOf<engine::Ref<T>>()));
        if (!property) property = engine::Make<Property>();
        auto adopt = [this, take](const engine::Ref<T>& stored) {
            property->Update(engine::Ref<T>(&take(stored)));
        };
        adopt(property->Value());
        replacement = property->ValueChanged.Add(adopt);
    }
    // For an owner that keeps the record itself.
    template <class Owner>
    void Bind(Owner& owner) {
        Bind(owner.GetPropertyKey(), [&owner](engine::Ref<T> stored) -> T& {
            owner.SetData(stored);
            return owner.GetData();
        });
    }
    void Release() { replacement.End(); }
    const engine::Ref<Property>& GetProperty() const { return property; }

private:
    engine::Ref<Property> property;
    engine::Subscription replacement;
};

} // namespace Nembrio::Missions
