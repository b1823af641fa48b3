#pragma once

#include "framework/plugins/testplugins/TestPluginsConfigNode.h"

namespace Nembrio::TestPlugins {

// Base of the parts that answer from the configuration. One that was never started has no node and gives
// fixed answers.
template <class Interface>
class TestPart : public Interface {
public:
    void Initialize() override { node = TestPluginsConfigNode::Get(); }

protected:
    engine::Ref<TestPluginsConfigNode> node;
};

} // namespace Nembrio::TestPlugins
