/*
 * Carries the snow settings of the remote configuration over to one material and a global shader
 * keyword. Apply runs at the start if the values are there already, and again whenever a load
 * succeeds.
 */
#include "game/world/weather/SnowEffectController.h"

#include "engine/base/Number.h"
#include "engine/render/Material.h"
#include "engine/render/Shader.h"
#include "framework/core/Core.h"
#include "framework/plugins/firebase/IFirebaseRemoteConfigService.h"

namespace Lotmark::Weather {

using namespace engine;

DESCRIBE(SnowEffectController) {
    c.Base<Component>();
    c.FIELD(materialPath).FIELD(snowEnabledKey).FIELD(snowIntensityKey).FIELD(snowIntensityMinMax);
}

void SnowEffectController::OnStarted() {
    auto service = Core::GetService<Nembrio::Firebase::IFirebaseRemoteConfigService>();
    if (!service) return;
    service->RemoteConfigLoadingSucceeded.Add(this, &SnowEffectController::Apply);
    if (service->IsRemoteConfigLoaded()) Apply(service->RemoteConfig());
}

void SnowEffectController::Apply(const OrderedMap<std::string, std::string>& remoteValues) {
    const PropertyId snowId = PropertyId::Of("_Snow");
    if (!material) material = resources.Load<Material>(materialPath);
    if (!material) return;

    const std::string* intensityText = remoteValues.Find(snowIntensityKey);
    // The ends are swapped, so a higher intensity gives a lower _Snow: with limits 0 and 1, 0.25
    // sets 0.75. A missing or unreadable number leaves the material as it was.
    if (auto intensity = intensityText ? ParseFloat(*intensityText, Thousands::Allowed) : std::nullopt)
        material->Set(snowId, Lerp(snowIntensityMinMax.y, snowIntensityMinMax.x, *intensity));

    const std::string* enabledText = remoteValues.Find(snowEnabledKey);
    // Without the key the keywords stay as they are, whereas a value that cannot be read counts as
    // false.
    if (!enabledText) return;
    bool isSnowy = ParseBool(*enabledText).value_or(false);
    Shader::SetGlobalKeyword(SnowFeatureKey, isSnowy);
    material->SetKeyword(SnowFeatureKey, isSnowy);
    // Comes after the intensity, so that switched-off snow overrides it.
    if (!isSnowy) material->Set(snowId, 1.0f);
}

} // namespace Lotmark::Weather
