/*
 * The base of the tests that need a connection: it puts the folder of test boxes first in the
 * content search, sets the factory that makes an empty input, and lets a test reach a started game
 * or create a box by name.
 */
#include "tests/framework/networking/NetworkTest.h"

namespace Nembrio::Networking {

using namespace engine;

DESCRIBE(NumberInput) {
    c.Base<NetworkInputData>();
}

NetworkTest::NetworkTest() {
    folders.content.insert(folders.content.begin(), "tests/framework/networking/content");
    getInputInstance = [] { return Ref<NetworkInputData>(Make<NumberInput>()); };
}

void NetworkTest::ConnectAndStart() {
    ConnectUsingVeltran("app", "test");
    RunUntil([] { return connectionState() == ConnectionStatus::InRoom; });
    Networking::StartGame();
    RunFrames();
}

Handle<NetworkingView> NetworkTest::CreateBox(const std::string& name, bool sceneObject,
                                              const std::string& variant) {
    Handle<SceneObject> box = NetworkInstantiate("Boxes/" + name, {0, 1, 0}, {}, sceneObject, variant);
    return box ? box->Get<NetworkingView>() : nullptr;
}

} // namespace Nembrio::Networking
