#pragma once

#include "engine/ui/UiComponent.h"
#include "framework/core/properties/SmartProperty.h"

namespace Steering {

// What all controls share, whatever their value is: they are off under the lock and while they are edited,
// and one that goes off leaves its neutral value.
class InputControllBase : public engine::UiComponent {
    DESCRIBED(InputControllBase)

public:
    std::string name; // key of the temporary property that it writes

    void SetBeingEdited(bool isEdited);

    void OnCreated() override;
    void OnDisabled() override { Rest(); }

protected:
    virtual void Rest() = 0; // as if nobody touched it

private:
    void OnInputEnableStateChanged(const bool& reset);

    bool isLocked = false;
    bool isBeingEdited = false;
};

// Base of the controls on the screen. Its value is a float, an int or a Vector2.
template <class T>
class InputControl : public InputControllBase {
public:
    T Value() const { return property ? property->Value() : T{}; }
    void SetValue(const T& value) { property->SetValue(value); }

    void OnCreated() override;

protected:
    virtual T FirstValue() const { return T{}; } // of a property that nobody has asked for before
    void Rest() override { SetValue(T{}); }

private:
    engine::Ref<Nembrio::SmartProperty<T>> property;
};

} // namespace Steering
