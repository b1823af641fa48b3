#pragma once

#include "tests/support/CoreTest.h"

namespace PM {

// A plug-in manager alone: its questions for services start none.
class PluginManagerTest : public Nembrio::CoreTest {
protected:
    PluginManagerTest() { UseConfig(R"({"servicesFacade": {"initializeCoreAutomatically": false}})"); }
};

} // namespace PM
