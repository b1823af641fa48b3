#pragma once

#include "engine/reflect/Class.h"

#include <initializer_list>
#include <string>
#include <vector>

// What a service says about its start, in its DESCRIBE. Each counts for the class that says it, not for
// classes derived from it.
namespace Nembrio {

// Services by class or interface, or by the name of one that lies in a higher room.
class ServiceList {
public:
    struct Entry {
        Entry(const engine::Class& type) : type(&type) {}
        Entry(const char* name) : name(name) {}

        const engine::Class* Type() const; // none when no class has the name
        std::string Name() const;

    private:
        const engine::Class* type = nullptr;
        std::string name;
    };

    ServiceList() = default;
    ServiceList(std::initializer_list<Entry> services) : services(services) {}

    std::vector<Entry> services;
};

// Without one of these the core does not start at all; the service starts after them:
// .With(RequiredServices{engine::ClassOf<Data::IDataService>()})
struct RequiredServices : ServiceList {
    using ServiceList::ServiceList;
};

// The service starts after those of these that exist. A service that says neither starts after all facade
// services.
struct InitializeAfterServices : ServiceList {
    using ServiceList::ServiceList;
};

// For a facade interface: where the configuration names its class, and the class for when it names none.
struct ServiceTypeKey {
    std::string typeKey; // a path
    std::string defaultType;
};

namespace Initialization {

// For an interface: its services are known by it.
struct ServiceIdentifyingType {};

// For an interface or a class: whether a service that can't start stops the whole start. Otherwise the others
// go on without it.
struct ServiceInitializationConfiguration {
    bool failCoreInitializationOnServiceInitializationFail = false;
};

} // namespace Initialization

} // namespace Nembrio
