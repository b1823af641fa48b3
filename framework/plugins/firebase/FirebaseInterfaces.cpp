// Services are known by these interfaces, and the core does not start without them.

#include "engine/reflect/Describe.h"
#include "framework/core/services/ServiceDeclarations.h"
#include "framework/plugins/firebase/IFirebaseCrashlyticsService.h"
#include "framework/plugins/firebase/IFirebaseRemoteConfigService.h"
#include "framework/plugins/firebase/IFirebaseService.h"

namespace Nembrio::Firebase {

using Initialization::ServiceIdentifyingType;
using Initialization::ServiceInitializationConfiguration;

// The marks sit on the interface, so AndroidFirebaseService lists only its bases and the services
// it requires.
DESCRIBE(IFirebaseService) {
    c.With(ServiceIdentifyingType{}).With(ServiceInitializationConfiguration{true});
}
// That its Android implementation requires IFirebaseService is stated in the description of that
// class, not here.
DESCRIBE(IFirebaseRemoteConfigService) {
    c.With(ServiceIdentifyingType{}).With(ServiceInitializationConfiguration{true});
}
// The same holds here: AndroidFirebaseCrashlyticsService names IFirebaseService as required.
DESCRIBE(IFirebaseCrashlyticsService) {
    c.With(ServiceIdentifyingType{}).With(ServiceInitializationConfiguration{true});
}

} // namespace Nembrio::Firebase
