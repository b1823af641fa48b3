#pragma once

#include "engine/render/Light.h"
#include "tools/debug/window/Form.h"

namespace Lotmark::Performance {

// The part of the rendering panel that sets the sun.
class LightningDebugPanel final : public engine::Component {
    DESCRIBED(LightningDebugPanel)

public:
    static engine::Handle<engine::Light> FindLight(); // the sun, also after a tester has switched it off
    static void AddSwitchAndIntensity(const Form& form, engine::Handle<engine::Light> sun);

    void Init(const Form& form);

private:
    inline static engine::Handle<engine::Light> switchedOff;
};

} // namespace Lotmark::Performance
