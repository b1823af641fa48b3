#pragma once

#include "framework/core/properties/ISmartProperty.h"

namespace Nembrio {

namespace internal {

template <class T>
constexpr bool isRef = false;
template <class T>
constexpr bool isRef<engine::Ref<T>> = true;

} // namespace internal

// A value that tells when it changes. Settings and saved progress are made of these. Lists, maps and records
// are held by Ref and compare by identity: only another one in its place counts as a change.
//
//     SmartProperty<int> lives(3);
//     lives.ValueChanged.Add(this, &Hud::ShowLives);
//     lives.SetValue(2);
//
// Saves name the class with its type. One that only old saves still hold stays known by a line in a .cpp:
// template class SmartProperty<OldType>;
template <class T>
class SmartProperty : public ISmartProperty {
    static_assert(internal::isRef<T> || std::is_trivially_copyable_v<T> || std::same_as<T, std::string> ||
                      std::same_as<T, std::optional<std::string>>,
                  "lists, maps and records go into a property as Ref");

public:
    SmartProperty() = default;
    explicit SmartProperty(T value) : storedValue(std::move(value)) {}

    const T& Value() const { return storedValue; }
    operator const T&() const { return storedValue; }
    void SetValue(T value) {
        if (IsSame(storedValue, value)) return;
        std::swap(storedValue, value);
        SendUpdateEvent(value);
    }

    // The two halves of SetValue, for those who change many values before they tell anybody. The first
    // answers whether the value differs.
    bool Update(T value) {
        if (IsSame(storedValue, value)) return false;
        storedValue = std::move(value);
        return true;
    }
    void SendUpdateEvent(const T& previous) {
        engine::Ref<ISmartProperty> alive(this); // a handler may let go of the last other one
        T current = storedValue;
        ValueChange();
        ValueChanged.Raise(current);
        ValueChangedFrom.Raise(current, previous);
        SmartPropertyValueChanged.Raise(*this);
    }

    engine::Event<const T&> ValueChanged;
    engine::Event<const T&, const T&> ValueChangedFrom; // the new value, the previous one

    const engine::Class& GetClass() const override { return description; }
    const engine::Class& ValueClass() const override { return engine::ClassOf<T>(); }
    engine::Value UntypedValue() const override { return engine::Value::Of(storedValue); }
    void SetUntypedValue(const engine::Value& value) override { SetValue(value.Get<T>()); }
    std::string ToString() const override {
        if constexpr (internal::isRef<T>) {
            if (!storedValue) return "null";
        } else if constexpr (std::same_as<T, std::optional<std::string>>) {
            return storedValue.value_or("null");
        }
        return engine::TextOfValue(ValueClass(), &storedValue);
    }

protected:
    virtual void ValueChange() {} // before the events

private:
    friend struct engine::GenericClass<SmartProperty>;

    static bool IsSame(const T& a, const T& b) {
        if constexpr (std::is_integral_v<T> || std::is_enum_v<T> || std::same_as<T, std::string>) {
            return a == b;
        } else {
            return engine::EqualValues(engine::ClassOf<T>(), &a, &b);
        }
    }

    // Described before `main`, because a save may name the class before any code has asked for it.
    static inline const engine::Class& description = engine::ClassOf<SmartProperty>();

    T storedValue{};
};

} // namespace Nembrio

template <class T>
struct engine::GenericClass<Nembrio::SmartProperty<T>> : GenericBase<Nembrio::SmartProperty<T>> {
    using Property = Nembrio::SmartProperty<T>;
    static constexpr const char* genericName = "Nembrio.SmartProperty`1";
    static constexpr Kind kind = Kind::Object;
    static void Fill(Class& c) {
        Describer<Property> describer(c);
        describer.template Base<Nembrio::ISmartProperty>();
        describer.Formerly("Nembrio.SmartProperty, Core").Formerly("Nembrio.SmartProperty, Lotmark");
        describer.Field("storedValue", &Property::storedValue);
        c.module = "Nembrio";
        c.element = &ClassOf<T>();
    }
};
