// The interfaces behind the slots of `Core`: which configuration key names their classes, which class they
// have without one, and whether the core does without them.

#include "engine/reflect/Describe.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IAssetsService.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IDateTimeProviderService.h"
#include "framework/core/services/IInputService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/ILoggerConfiguratorService.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/core/services/IRemoteConfigHandler.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/core/services/ServiceDeclarations.h"

namespace Nembrio {

namespace {

// T follows from the describer, so a call names only the key and the default class. That class is
// given as text: this file needs no header of it, but the compiler won't notice when the class is
// renamed and the text is not.
template <class T>
void Facade(engine::Describer<T>& c, const std::string& key, const char* defaultType) {
    // Only the last part of the path comes from the caller: "audioServiceType" becomes
    // "servicesFacade/servicesConfig/audioServiceType".
    c.With(ServiceTypeKey{"servicesFacade/servicesConfig/" + key, defaultType});
    // True marks the service as one the core can't do without; this flag is all that sets the two
    // templates apart.
    c.With(Initialization::ServiceInitializationConfiguration{true});
}

template <class T>
void DispensableFacade(engine::Describer<T>& c, const std::string& key, const char* defaultType) {
    // The path is written out here as well. If it changes in one template alone, the two sorts of
    // services look for their classes in different parts of the configuration.
    c.With(ServiceTypeKey{"servicesFacade/servicesConfig/" + key, defaultType});
    c.With(Initialization::ServiceInitializationConfiguration{false});
}

} // namespace

DESCRIBE(IActivityService) {
    // The key ends in "ModuleType", as that of the IUIService does, while the others end in
    // "ServiceType". It has to match the configuration letter by letter, so it can't be evened out
    // here alone.
    Facade(c, "activityModuleType", "Nembrio.ActivityService");
}
DESCRIBE(IDateTimeProviderService) {
    DispensableFacade(c, "dateTimeServiceType", "");
}

namespace Advertisements {
DESCRIBE(IAdvertsService) {
    Facade(c, "advertsServiceType", "Nembrio.Advertisements.AdvertsService");
}
} // namespace Advertisements

namespace Assets {
DESCRIBE(IAssetsService) {
    Facade(c, "assetsServiceType", "Nembrio.Assets.AssetsService");
}
} // namespace Assets

namespace Audio {
DESCRIBE(IAudioService) {
    Facade(c, "audioServiceType", "Nembrio.Audio.AudioService");
}
} // namespace Audio

namespace Data {
DESCRIBE(IDataService) {
    Facade(c, "dataServiceType", "Nembrio.Data.DataService");
}
} // namespace Data

namespace Initialization {
// Described without either template, so it gets no configuration key, no default class and no mark
// of whether the core needs it.
DESCRIBE(IRemoteConfigHandler) {}
} // namespace Initialization

namespace Input {
DESCRIBE(IInputService) {
    Facade(c, "inputServiceType", "Nembrio.Input.InputService");
}
} // namespace Input

namespace Localization {
DESCRIBE(ILocalizationService) {
    Facade(c, "localizationServiceType", "Nembrio.Localization.LocalizationService");
}
} // namespace Localization

namespace Logging {
DESCRIBE(ILoggerConfiguratorService) {
    // The default class lies in another namespace than its interface, so its name can't be derived
    // from the one around this block.
    Facade(c, "loggerConfiguratorServiceType",
           "Nembrio.FilteredLoggerConfigurator.LoggerConfiguratorService");
}
} // namespace Logging

namespace Orvane {
DESCRIBE(ITarselHostService) {
    Facade(c, "tarselHostServiceType", "Nembrio.Orvane.TarselHostService");
}
} // namespace Orvane

namespace Plugins {
DESCRIBE(IPluginsService) {
    // Having a default class doesn't make a service necessary: the class name and the flag are
    // separate attributes, and this one has a default but is marked false.
    DispensableFacade(c, "pluginsServiceType", "Nembrio.TestPlugins.TestPluginsService");
}
} // namespace Plugins

namespace States {
DESCRIBE(IStateService) {
    Facade(c, "stateServiceType", "Nembrio.States.StateService");
}
} // namespace States

namespace Store {
DESCRIBE(IStoreService) {
    Facade(c, "storeServiceType", "OlvexStore.StoreService");
}
} // namespace Store

namespace UI {
// This interface, IFocusable, IHistoryTrigger and IWindow are only described; of the UI interfaces
// here, IUIService alone is tied to a configuration key.
DESCRIBE(IBackRequestHandler) {}
DESCRIBE(IUIService) {
    Facade(c, "uiModuleType", "Nembrio.UI.UIService");
}
DESCRIBE(IFocusable) {}
DESCRIBE(IHistoryTrigger) {}
DESCRIBE(IWindow) {}
} // namespace UI

} // namespace Nembrio
