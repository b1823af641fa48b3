#pragma once

#include "engine/input/Key.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The names of content/input/bindings.xml with the keys, mouse buttons and gamepad parts behind them.
class Bindings {
public:
    static Bindings& Get();
    // Where a US keyboard has the key, as a number that stays the same with every layout; 0 when nowhere.
    static int PlaceOf(Key key);
    static int PlaceOf(std::string_view keyName);
    static Key KeyAt(int place);          // on a US keyboard
    static std::string NameAt(int place); // what is printed on the player's own keyboard

    // The first key that gives the name a value of this sign, or 0; its first part of the gamepad, or empty.
    int KeyPlace(std::string_view name, float sign = 1);
    std::string GamepadPart(std::string_view name);
    std::vector<int> KeyPlaces(std::string_view name); // of all its keys

    void BeginFrame();
    float Value(std::string_view name); // an unknown name is 0 and logged once
    bool IsHeld(std::string_view name);
    bool WentDown(std::string_view name);
    bool WentUp(std::string_view name);

private:
    enum class Device { Key, Mouse, Gamepad };
    struct Source {
        Device device = Device::Key;
        int place = 0;    // of a key or mouse button
        std::string part; // of the gamepad
        float value = 1;  // what it gives when fully pressed
        float rest = 0;   // gamepad axes within it read 0
    };
    struct Binding {
        std::string name;
        std::vector<Source> sources;
        bool isHeld = false;
        bool wasHeld = false;
    };

    void Load();
    Binding* Find(std::string_view name);
    float ValueOf(const Binding& binding) const;
    float ValueOf(const Source& source) const;

    bool isLoaded = false;
    std::vector<Binding> bindings;
    std::vector<std::string> unknown;
};

} // namespace engine
