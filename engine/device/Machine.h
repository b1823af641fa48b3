#pragma once

#include "engine/render/GraphicsCard.h"

#include <string>
#include <string_view>

namespace engine {

// What the game runs on.
class Machine {
public:
    virtual ~Machine() = default;
    static Machine& StandIn();

    // Never the name of the host or the user, because it goes into logs and mails.
    virtual std::string Name() { return "PC"; }
    virtual std::string Model() = 0;
    virtual std::string Kind() { return "Desktop"; }
    virtual std::string Processor() = 0;
    virtual int ProcessorCount() = 0;
    virtual int ProcessorMHz() = 0;
    virtual int MemoryMB() = 0;
    // Memory that the driver does not tell counts as a quarter of the machine's.
    virtual GraphicsCard Graphics();
    virtual std::string System() = 0; // name and version as a text for people
    virtual std::string SystemFamily() = 0;
    virtual std::string SystemVersion() = 0; // at least two numbers: "12.0"

    // Random, made once and kept in the preferences.
    virtual std::string InstallationId();

    // Questions that only a phone answers otherwise.
    virtual bool IsTelevision() { return false; }
    virtual bool IsReader() { return false; }
    virtual bool IsFromOtherStore() { return false; }
    virtual std::string SystemProperty(std::string_view) { return ""; }
    virtual int InterfaceLevel() { return 0; }
};

} // namespace engine
