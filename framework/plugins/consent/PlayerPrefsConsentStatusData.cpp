/*
 * Stores each consent status as an integer in the preferences, under the key from
 * GetConsentStatusPrefKey, and flushes them on SaveConsentStatuses.
 */
#include "framework/plugins/consent/PlayerPrefsConsentStatusData.h"

#include "engine/device/Preferences.h"

namespace Nembrio::Privacy {

using namespace engine;

DESCRIBE(PlayerPrefsConsentStatusData) {
    c.Name("Nembrio.Privacy.Data.PlayerPrefsConsentStatusData").Base<Described, IConsentStatusData>();
}

ConsentStatus PlayerPrefsConsentStatusData::GetConsentStatus(ConsentType type) const {
    return ConsentStatus(preferences.GetInt(GetConsentStatusPrefKey(type)));
}

void PlayerPrefsConsentStatusData::SetConsentStatus(ConsentType type, ConsentStatus status) {
    // The enumerator's number is what gets stored, so renumbering ConsentStatus would change the
    // meaning of statuses already saved.
    preferences.SetInt(GetConsentStatusPrefKey(type), std::int32_t(status));
}

Answer<bool> PlayerPrefsConsentStatusData::SaveConsentStatuses() {
    return preferences.Flush();
}

} // namespace Nembrio::Privacy
