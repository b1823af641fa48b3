// The enumerations and records of the interfaces, for configurations and log lines.

#include "engine/reflect/Describe.h"
#include "framework/plugins/interfaces/IAds.h"
#include "framework/plugins/interfaces/IFacebook.h"
#include "framework/plugins/interfaces/IGameServices.h"
#include "framework/plugins/interfaces/IPrivacy.h"
#include "framework/plugins/interfaces/IPushNotification.h"

namespace Nembrio::Plugins {

// The one description here that sets no name of its own.
DESCRIBE(GameState) {
    c.VALUE(Gameplay).VALUE(MainMenu).VALUE(Store);
}
DESCRIBE(VibrationLevel) {
    // The name is written out and not taken from the C++ scope, so moving or renaming the type
    // leaves this text as it is.
    c.Name("Nembrio.Plugins.Sys.VibrationLevel");
    c.VALUE(Lowest).VALUE(Low).VALUE(Medium).VALUE(High).VALUE(Highest);
}
DESCRIBE(GameAnalyticsProgressionStatus) {
    c.Name("Nembrio.Plugins.Tracking.GameAnalyticsProgressionStatus");
    c.VALUE(Start).VALUE(Complete).VALUE(Fail);
}
DESCRIBE(GameAnalyticsResourceFlowType) {
    c.Name("Nembrio.Plugins.Tracking.GameAnalyticsResourceFlowType").VALUE(Source).VALUE(Sink);
}
// The described name has an Adverts part that the C++ namespace lacks. The values follow the order
// of the enumeration, from BottomLeft, which is 0, to TopRight, which is 5.
DESCRIBE(BannerPlacement) {
    c.Name("Nembrio.Plugins.Adverts.BannerPlacement");
    c.VALUE(BottomLeft).VALUE(BottomCenter).VALUE(BottomRight).VALUE(TopLeft).VALUE(TopCenter);
    c.VALUE(TopRight);
}
DESCRIBE(TimeScope) {
    c.Name("Nembrio.Plugins.GameServices.TimeScope").VALUE(All).VALUE(Today).VALUE(Week);
}
// Fields are listed by hand, so one added to the struct stays out of the description until it is
// added here.
DESCRIBE(FacebookAccessToken) {
    c.Name("Nembrio.Plugins.Social.FacebookAccessToken");
    c.FIELD(tokenString).FIELD(userId).FIELD(expirationTime).FIELD(permissions);
}
// The token is a record itself and is described just above.
DESCRIBE(FacebookLoginResult) {
    c.Name("Nembrio.Plugins.Social.FacebookLoginResult").FIELD(accessToken);
}
DESCRIBE(Push) {
    c.Name("Nembrio.Plugins.PushNotifications.Push");
    c.FIELD(text).FIELD(additionalData).FIELD(when).FIELD(type);
}

} // namespace Nembrio::Plugins
