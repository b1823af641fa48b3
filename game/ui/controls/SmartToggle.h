#pragma once

#include "framework/ui/controls/Toggle.h"

namespace Lotmark {

enum class SmartPropDataType { stringType = 0, boolType = 1 };

// A toggle that is on, each time it appears, when a saved setting has a certain value. It never writes it.
class SmartToggle : public Nembrio::UI::Toggle {
    DESCRIBED(SmartToggle)

public:
    SmartPropDataType type = SmartPropDataType::stringType;
    std::string propertyKey; // in the local container
    std::string propertyValueString;
    bool propertyValueBool = false;

    void OnEnabled() override;

private:
    bool HasItsValue() const;
};

} // namespace Lotmark
