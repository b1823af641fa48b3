/*
 * Digests a text in one of several ways, chosen afresh at each call by the local parameters. The
 * same text can therefore get another digest once the plugin manager is ready.
 */
#include "pluginmanager/common/FastHash.h"

#include "engine/base/Base64.h"
#include "engine/base/Hash.h"
#include "engine/base/Text.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMNativeUtils.h"

namespace PM {

using namespace engine;

std::string FastHash::GenerateFastUniqueHash(std::string_view text) {
    if (!PluginManager::IsPluginManagerReady()) return Md5Sum(text);
    // Anything but exactly "FALSE" leads in here, and the two parameters below are then not asked.
    if (PluginManager::GetLocalParameter("USE_ID_FOR_VENDOR") != "FALSE") {
        // The text is first tried as the name of a parameter, whose value takes its place in the
        // digest.
        std::string value = PluginManager::GetLocalParameter(text);
        return Md5Sum((value.empty() ? std::string(text) : value) + PMNativeUtils::GetIdForVendor());
    }
    if (PluginManager::GetLocalParameter("UPDATE_VERSION_BELOW_1_4") == "TRUE") return Fold(text);
    bool isSalted = PluginManager::GetLocalParameter("USE_UDID_TO_HASH") == "TRUE";
    return Md5Sum(isSalted ? std::string(text).append(PMNativeUtils::unknownId) : text);
}

std::string FastHash::Md5Sum(std::string_view text) {
    return Md5(text);
}

std::string FastHash::Fold(std::string_view text) {
    std::vector<std::byte> salt = ToUtf16Bytes(PMNativeUtils::unknownId);
    std::vector<std::byte> bytes = ToUtf16Bytes(text);
    if (bytes.empty()) bytes = {std::byte(0)}; // leaves the salt alone
    Bytes folded(32);
    // The shorter of the two repeats until the longer is used up, and positions from 32 on fold
    // back: byte 32 lands on byte 0 again.
    for (std::size_t i = 0; i < std::max(bytes.size(), salt.size()); ++i)
        folded[i % folded.size()] ^= std::uint8_t(salt[i % salt.size()] ^ bytes[i % bytes.size()]);
    return ToBase64(folded);
}

} // namespace PM
