#include "framework/core/config/PatchStore.h"

#include "engine/device/Preferences.h"
#include "framework/core/Core.h"
#include "framework/core/config/ConfigTools.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/Json.h"
#include "framework/core/utilities/FileUtility.h"

namespace Nembrio::Config {

namespace {

using engine::preferences;
using Utility::FileUtility;

constexpr auto folder = Utility::TargetDirectory::PersistentDataPath;
constexpr std::string_view trialFilename = "lastPatch.trial"; // a file, because it must outlast a crash

engine::Subscription trial;

bool Write(std::string_view filename, std::string_view text) {
    if (FileUtility::ReadTextFile(filename, folder) == text) return true;
    if (FileUtility::WriteTextFile(filename, text, folder)) return true;
    Log::Error("Could not save patch on the disk because of I/O Exception");
    return false;
}

void EndTrial() {
    trial.End();
    FileUtility::DeleteFile(trialFilename, folder);
}

} // namespace

std::optional<std::string> PatchStore::Load() {
    if (!FileUtility::FileExists(ConfigTools::LastPatchFilename, folder)) return std::nullopt;
    if (preferences.GetText(ConfigTools::PatchedConfigHashKey) == ConfigTools::GetConfigHash()) {
        return FileUtility::ReadTextFile(ConfigTools::LastPatchFilename, folder);
    }
    Drop();
    return std::nullopt;
}

bool PatchStore::Holds(const std::string& patchText) {
    return preferences.GetText(ConfigTools::LastPatchIdKey) == ConfigTools::GetChecksum(patchText) &&
           FileUtility::FileExists(ConfigTools::LastPatchFilename, folder);
}

void PatchStore::Save(const std::string& patchText, PropertyTree& counterPatch) {
    SaveCounterPatch(counterPatch);
    if (!Write(ConfigTools::LastPatchFilename, patchText)) return;
    preferences.SetText(ConfigTools::LastPatchIdKey, ConfigTools::GetChecksum(patchText));
    preferences.SetText(ConfigTools::PatchedConfigHashKey, ConfigTools::GetConfigHash());
    EndTrial(); // it was that of the patch before
}

void PatchStore::SaveCounterPatch(PropertyTree& counterPatch) {
    Write(ConfigTools::LastCounterPatchFilename, Serialization::Json::GetJsonFromPropertyTree(counterPatch));
}

void PatchStore::Drop() {
    preferences.SetText(ConfigTools::PatchedConfigHashKey, "");
    preferences.SetText(ConfigTools::LastPatchIdKey, "");
    FileUtility::DeleteFile(ConfigTools::LastPatchFilename, folder);
    FileUtility::DeleteFile(ConfigTools::LastCounterPatchFilename, folder);
    EndTrial();
}

void PatchStore::PutOnTrial() {
    FileUtility::WriteTextFile(trialFilename, "", folder);
    trial = Core::InitializationSucceeded.Add(&EndTrial);
}

void PatchStore::DropIfStartFailed() {
    if (!FileUtility::FileExists(trialFilename, folder)) return;
    Log::Warning("The last start with the stored patch did not succeed. The patch is dropped.");
    Drop();
}

} // namespace Nembrio::Config
