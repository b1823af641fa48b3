#include "framework/core/config/PatchStore.h"

#include "engine/device/Preferences.h"
#include "framework/core/Core.h"
#include "framework/core/config/ConfigTools.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/Json.h"
#include "framework/core/utilities/FileUtility.h"

namespace Nembrio::Config {

using namespace engine;

namespace {

using Utility::FileUtility;

constexpr auto folder = Utility::TargetDirectory::PersistentDataPath;
// Files, because they must outlast a crash. They hold the mark of a patch, the second once for each failure.
constexpr std::string_view trialFilename = "lastPatch.trial";
constexpr std::string_view failuresFilename = "lastPatch.failures";

Subscription trial;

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

void PassTrial() {
    EndTrial();
    FileUtility::DeleteFile(failuresFilename, folder);
}

// With another delivered text the same patch gets a new chance.
std::string MarkOf(const std::string& patchText) {
    return ConfigTools::GetChecksum(ConfigTools::GetConfigHash() + patchText) + "\n";
}

bool HasFailedTwice(const std::string& patchText) {
    std::string mark = MarkOf(patchText);
    return FileUtility::ReadTextFile(failuresFilename, folder) == mark + mark;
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

bool PatchStore::Knows(const std::string& patchText) {
    if (HasFailedTwice(patchText)) return true;
    return preferences.GetText(ConfigTools::LastPatchIdKey) == ConfigTools::GetChecksum(patchText) &&
           FileUtility::FileExists(ConfigTools::LastPatchFilename, folder);
}

void PatchStore::Save(const std::string& patchText, PropertyTree& counterPatch) {
    if (HasFailedTwice(patchText)) {
        Log::Warning("The game does not start with this patch. It counts until the game ends.");
        return Drop(); // the one before it
    }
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

void PatchStore::PutOnTrial(const std::string& patchText) {
    FileUtility::WriteTextFile(trialFilename, MarkOf(patchText), folder);
    trial = Core::InitializationSucceeded.Add(&PassTrial);
}

void PatchStore::DropIfStartFailed() {
    std::optional<std::string> mark = FileUtility::ReadTextFile(trialFilename, folder);
    if (!mark) return;
    bool isSecond = FileUtility::ReadTextFile(failuresFilename, folder) == mark;
    FileUtility::WriteTextFile(failuresFilename, isSecond ? *mark + *mark : *mark, folder);
    Log::Warning("The last start with the stored patch did not succeed. The patch is dropped.");
    Drop();
}

} // namespace Nembrio::Config
