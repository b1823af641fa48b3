#include "framework/core/config/ConfigNode.h"

namespace Nembrio::Firebase {

enum class RemoteConfigEditorMode : std::int32_t {
    Disabled = 0,
    UseAndroidConfiguration = 1,
    UseWebglConfiguration = 2
};
DESCRIBE(RemoteConfigEditorMode) {
    c.VALUE(Disabled).VALUE(UseAndroidConfiguration).VALUE(UseWebglConfiguration);
}

// Where an editor would fetch the remote values. The game accepts it, and takes them from the device.
class FirebaseRemoteConfigConfigNode : public Config::ConfigNode {
    DESCRIBED(FirebaseRemoteConfigConfigNode)

public:
    std::string Key() const override { return "core_firebaseRemoteConfig"; }

    RemoteConfigEditorMode remoteConfigEditorMode = RemoteConfigEditorMode::Disabled;
    std::string appId;
    std::string apiKey;
    std::string projectId;
};
DESCRIBE(FirebaseRemoteConfigConfigNode) {
    c.Base<Config::ConfigNode>().FIELD(remoteConfigEditorMode).FIELD(appId).FIELD(apiKey).FIELD(projectId);
}

} // namespace Nembrio::Firebase
