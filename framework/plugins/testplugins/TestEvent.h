#pragma once

#include "framework/plugins/testplugins/TestPluginsConfigNode.h"

#include <functional>

namespace Nembrio::TestPlugins {

// What a pending operation does for each way in which it can end.
struct TestEvent {
    std::function<void()> SuccessAction = {};
    std::function<void()> FailAction = {};
    std::function<void()> CancelAction = {};

    // The action may put another event in the place of this one.
    void PerformAction(ActionResult result) const;
    void PerformAction(ActionResultExtended result) const;
};

} // namespace Nembrio::TestPlugins
