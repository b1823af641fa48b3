#pragma once

// Names what `Core` gives access to, so that its users read only the interfaces they call.
namespace Nembrio {
class IActivityService;
namespace Advertisements {
class IAdvertsService;
}
namespace Assets {
class IAssetsService;
}
namespace Audio {
class IAudioService;
}
namespace Config {
class Config;
}
namespace Data {
class IDataService;
}
namespace Initialization {
class IRemoteConfigHandler;
}
namespace Input {
class IInputService;
}
namespace Localization {
class ILocalizationService;
}
namespace Logging {
class ILoggerConfiguratorService;
}
namespace Orvane {
class ITarselHostService;
}
namespace Plugins {
class IPluginsService;
}
namespace States {
class IStateService;
}
namespace Store {
class IStoreService;
}
namespace UI {
class IUIService;
}
} // namespace Nembrio
