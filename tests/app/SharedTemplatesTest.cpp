/*
 * Loads each template that LoadSharedTemplates lists and looks for a NetworkingView at its root; a
 * path that loads nothing fails before its root is asked for.
 */
#include "framework/networking/connection/SharedTemplates.h"

#include "framework/networking/NetworkingView.h"
#include "tests/support/EngineTest.h"

namespace Nembrio::Networking {

using DeliveredSharedTemplates = engine::EngineTest;

TEST_F(DeliveredSharedTemplates, EachExistsAndHasAViewAtItsRoot) {
    for (const auto& [path, sort] : VeltranCore::LoadSharedTemplates()) {
        engine::Ref<engine::Template> listed = engine::resources.Load<engine::Template>(path);
        EXPECT_TRUE(listed && listed->Root().Get<NetworkingView>()) << path;
    }
}

} // namespace Nembrio::Networking
