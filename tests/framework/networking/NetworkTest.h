#pragma once

#include "framework/networking/Networking.h"
#include "framework/networking/NetworkingView.h"
#include "tests/support/CoreTest.h"

namespace Nembrio::Networking {

// An input that is one number.
class NumberInput final : public NetworkInputData {
    DESCRIBED(NumberInput)

public:
    explicit NumberInput(int number = 0) : number(number) {}
    int GetCompressedInput() const override { return number; }
    void DecompressInput(int compressed) override { number = compressed; }

    int number;
};

// An engine with the boxes of tests/framework/networking/content, which may all be created on request.
class NetworkTest : public CoreTest {
protected:
    NetworkTest();

    void ConnectAndStart(); // offline
    static engine::Handle<NetworkingView> CreateBox(const std::string& name, bool sceneObject = false,
                                                    const std::string& variant = "");
};

} // namespace Nembrio::Networking
