#pragma once

#include "engine/scene/Component.h"
#include "game/common/performance/DisabledFunctionalityParams.h"

namespace Performance {

// Base of components that fit a feature to the machine: by its model, or else by its class.
class ChangeParametersOnTargetPerformanceBaseClass : public engine::Component {
    DESCRIBED(ChangeParametersOnTargetPerformanceBaseClass)

public:
    void OnCreated() override;

protected:
    virtual void InitFunctionalityParams(PerformanceFunctionality func) = 0; // fills localParameters
    virtual bool SetParameters(const Parameters& parameters) = 0; // false: nothing in them is usable

    PerformanceFunctionality functionality = PerformanceFunctionality::NONE;
    DisabledFunctionalityParams localParameters;

private:
    void HandlePerformanceClassChanged();
};

} // namespace Performance
