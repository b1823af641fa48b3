/*
 * Opens, lists, reads and writes the saved game of the cloud store through the platform's
 * GameServices. Each method hands its request to Ask, which turns the library's reply, a failure
 * or an exception into one kind of Answer that the caller can await.
 */
#include "pluginmanager/services/CloudSave.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;
using namespace partners;

namespace {

// The answer comes in the next frame at the earliest, however quick the library is. What fails without a
// status is an internal error.
template <class Request>
auto Ask(const Request& request) -> decltype(request(Device::Get<GameServices>())) {
    using Asked = decltype(request(Device::Get<GameServices>()));
    Asked answer;
    try {
        // The request runs before Ask returns, which is why Read and Write may capture their
        // arguments by reference. The callback runs later and therefore holds its own copy of the
        // answer.
        request(Device::Get<GameServices>()).Then([answer](const Asked& given) {
            given.Succeeded() ? answer.Give(given.Value()) : answer.Give();
        });
    } catch (const std::exception& error) {
        PMLogger::Info(std::string("CheckCloudSaves: ex.Message = ") + error.what());
        answer.Give();
    }
    return answer;
}

} // namespace

Answer<SavedGameAnswer> CloudSave::Look() {
    return Ask([](GameServices& services) {
        return services.OpenWithoutSettling(name, [] { PMLogger::Info("ConflictCallback"); });
    });
}

Answer<SavedGamesAnswer> CloudSave::ListAll() {
    return Ask([](GameServices& services) { return services.List(); });
}

Answer<SavedGameAnswer> CloudSave::Open() {
    return Ask([](GameServices& services) { return services.Open(name); });
}

Answer<SavedDataAnswer> CloudSave::Read(const SavedGame& game) {
    return Ask([&](GameServices& services) { return services.Read(game); });
}

Answer<SavedGameAnswer> CloudSave::Write(const SavedGame& game, const std::string& text) {
    std::vector<std::byte> units = ToUtf16Bytes(text);
    Bytes data(units.size());
    // Only the type changes here, byte for byte: std::byte doesn't convert to an integer by
    // itself. Whoever reads the game back must decode it as UTF-16.
    std::ranges::transform(units, data.begin(), [](std::byte byte) { return std::uint8_t(byte); });
    SavedGameUpdate update;
    update.description = Format(Culture::Device(), "Saved game at {0}", Clock::LocalNow());
    return Ask([&](GameServices& services) { return services.Commit(game, update, data); });
}

} // namespace PM
