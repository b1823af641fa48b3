/*
 * Decides which services the core runs and in which order. It gathers the plain service classes
 * and one class for each facade interface, checks that each requirement is met by exactly one of
 * them, and sorts them by their declared dependencies. A missing or doubled requirement, or a
 * cycle, is logged and yields no plan.
 */
#include "framework/core/startup/ServicePlan.h"

#include "engine/base/Text.h"
#include "framework/core/config/PropertyTree.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/CoreService.h"
#include "framework/core/utilities/ExtensionMethods.h"
#include "framework/core/utilities/ReflectionUtility.h"

namespace Nembrio {

using namespace engine;

namespace {

using Services = std::vector<CoreServiceInitializer>;

// An interface counts as a facade when it carries the key under which the configuration names its
// class.
bool IsFacade(const Class* type) {
    return type->GetAttributes().Find<ServiceTypeKey>() != nullptr;
}

// The class that serves a facade interface: the configured one, else the built-in one.
const Class* Resolve(const Class& facade, PropertyTree& config) {
    using Utility::ReflectionUtility;
    // Dereferenced unchecked, so callers must have tested the class with IsFacade.
    const ServiceTypeKey& key = *facade.GetAttributes().Find<ServiceTypeKey>();
    auto configured = config.GetProperty(key.typeKey);
    if (!configured || configured->Value().empty()) return ReflectionUtility::GetType(key.defaultType);

    // Former names are accepted, so that a configuration written before a class was renamed still
    // works.
    const Class* type = ReflectionUtility::GetTypeIncludingFormerNames(configured->Value());
    if (!type) {
        Log::ErrorFormat("The reflected type {0} was not found in Assembly. This might have happened because "
                         "of namespace change. Please verify your 'Services Facade Config'",
                         configured->Value());
    }
    // Null leaves the facade without a service. Whoever requires it is then reported by
    // HasWhatItRequires.
    return type;
}

const Class& IdentityOf(const Class& service) {
    for (const Class* ancestor : service.Ancestors()) {
        // The first marked ancestor is what others know the service by; without one it is known by
        // its own class.
        if (ancestor->GetAttributes().Find<Initialization::ServiceIdentifyingType>()) return *ancestor;
    }
    return service;
}

// In the order of the registry, the services of facade interfaces last.
Services Discover(PropertyTree& config) {
    Services services;
    for (const Class* type : Registry::Classes()) {
        bool isService = type->DerivesFrom<CoreService>() || type->DerivesFrom<AsyncCoreService>();
        // Classes below a facade are left out here, because the second loop adds the chosen one.
        // Otherwise that class would be listed twice, and unchosen ones would run as well.
        if (isService && type->IsCreatable() && std::ranges::none_of(type->Ancestors(), IsFacade))
            services.emplace_back(*type, IdentityOf(*type));
    }
    for (const Class* facade : Registry::Classes()) {
        if (!IsFacade(facade)) continue;
        if (const Class* type = Resolve(*facade, config)) services.emplace_back(*type, *facade);
    }
    return services;
}

bool HasWhatItRequires(const CoreServiceInitializer& service, const Services& all) {
    const auto* required = service.ServiceType().GetAttributes().Find<RequiredServices>();
    if (!required) return true;

    std::vector<std::string> missing;
    std::string redundant;
    for (const ServiceList::Entry& wanted : required->services) {
        std::vector<std::string> names;
        for (const CoreServiceInitializer& other : all) {
            // A match by class or by identity counts, so a requirement may name either.
            if (other.Matches(wanted.Type())) names.push_back("'" + other.ServiceType().Name() + "', ");
        }
        // Exactly one match is right. None makes the requirement missing, and two or more make it
        // redundant, with all the candidates listed in the message.
        if (names.empty()) missing.push_back("'" + wanted.Name() + "'");
        if (names.size() > 1) redundant += "\n'" + wanted.Name() + "': " + Join(names, "");
    }
    if (missing.empty() && redundant.empty()) return true;

    std::string text = "Cannot Initialize Core. Services required by '" + service.ServiceType().Name() +
                       "' are not set up correctly.";
    if (!missing.empty()) text += "\nMissing required services: " + Join(missing, ", ") + ".";
    if (!redundant.empty())
        text += "\nRedundant implementations found of required service types:" + redundant;
    Log::Error(text + "\nCheck Service Facade Config Node, install missing services or remove redundant "
                      "implementations of services.");
    return false;
}

// Services are sorted by the names of their classes, so that a cycle can be told.
std::vector<std::string> DependenciesOf(const CoreServiceInitializer& service, const Services& all) {
    const Attributes& declared = service.ServiceType().GetAttributes();
    const ServiceList* lists[] = {declared.Find<RequiredServices>(),
                                  declared.Find<InitializeAfterServices>()};
    std::vector<std::string> names;
    auto addThose = [&](const auto& isNeeded) {
        for (const CoreServiceInitializer& other : all) {
            if (isNeeded(other)) names.push_back(other.ServiceType().Name());
        }
    };
    // Only a service that declares neither list depends on the facade services by default. A list
    // that is present but empty is enough to switch this off.
    if (!lists[0] && !lists[1])
        addThose(
            [](const CoreServiceInitializer& other) { return IsFacade(&other.ServiceIdentifyingType()); });
    // Both lists shape the order, but only the required one is checked for presence. An entry of
    // InitializeAfterServices that matches nothing simply adds no dependency.
    for (const ServiceList* list : lists) {
        if (!list) continue;
        addThose([&](const CoreServiceInitializer& other) {
            return std::ranges::any_of(list->services,
                                       [&](const auto& wanted) { return other.Matches(wanted.Type()); });
        });
    }
    return names;
}

// Throws when services need each other.
Services Sort(Services services) {
    // Runs parallel to services: the index of a name is the index of its service. The names stay
    // intact while the services are moved out below.
    std::vector<std::string> names;
    for (const CoreServiceInitializer& service : services) names.push_back(service.ServiceType().Name());
    auto named = [&](const std::string& name) -> CoreServiceInitializer& {
        // The name must be in the list. It is, since the dependencies are taken from the same
        // services.
        return services[std::ranges::find(names, name) - names.begin()];
    };
    std::vector<std::string> order = ExtensionMethods::TopologicalSort(
        names, [&](const std::string& name) { return DependenciesOf(named(name), services); }, true);

    Services sorted;
    for (const std::string& name : order) sorted.push_back(std::move(named(name)));
    return sorted;
}

} // namespace

std::optional<Services> PlanServices(PropertyTree& config) {
    Services services = Discover(config);
    bool isComplete = true;
    // The &= doesn't stop at the first failure, so one run logs the problems of all services.
    for (const CoreServiceInitializer& service : services) isComplete &= HasWhatItRequires(service, services);
    // Checked before sorting, so that a gap is reported as such and no order is worked out for an
    // incomplete set.
    if (!isComplete) return std::nullopt;
    try {
        return Sort(std::move(services));
    } catch (const std::invalid_argument& cycle) {
        Log::ErrorFormat(
            "Core initialization failed. Cyclic dependency between services found. Details can be "
            "found in inner exception:\n'{0}'",
            cycle.what());
        return std::nullopt;
    }
}

} // namespace Nembrio
