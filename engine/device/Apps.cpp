/*
 * Opens web, mail and store addresses through the desktop's own opener, and plays the opening of
 * other apps from a list in a file. Each request first becomes an address or id that may be
 * opened, then is noted in opened, and ends with an AwayScreen whether or not something opened.
 * That way the caller's flow is the same as on a phone, where the game loses the focus and gets it
 * back.
 */
#include "engine/device/Apps.h"

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/PercentEncoding.h"
#include "engine/base/Text.h"
#include "engine/device/DeviceSettings.h"
#include "engine/device/OutsideScreen.h"
#include "engine/device/Program.h"
#include "engine/net/Address.h"
#include "engine/scene/Application.h"

namespace engine {

namespace {

constexpr std::size_t LongestAddress = 32'000;
constexpr std::string_view StorePage = "market://details?id=";

// The player is in another program. Over once the game has the focus again, after a second at the earliest;
// at once when nothing opened.
class AwayScreen : public OutsideScreen {
public:
    explicit AwayScreen(double shortestTime) : shortestTime(shortestTime) {}

private:
    // The game may still have the focus just after the other program was started, so focus counts
    // only once this time is over.
    void OnOpened() override { end = Clock::RealTime() + shortestTime; }
    void OnFrame() override {
        bool isBack = Clock::RealTime() >= end && application.HasFocus();
        // A shortest time of 0 means that nothing opened; the screen then goes in its first frame,
        // whatever the focus.
        if (shortestTime == 0 || isBack) Close();
    }

    double shortestTime;
    double end = 0;
};

// Only the letters of text are made small, so start has to be given in small letters: "MAILTO:a"
// starts with "mailto:".
bool StartsWith(std::string_view text, std::string_view start) {
    return text.size() >= start.size() &&
           std::equal(start.begin(), start.end(), text.begin(), [](char wanted, unsigned char letter) {
               return wanted == static_cast<char>(std::tolower(letter));
           });
}

std::optional<std::string_view> StoreId(std::string_view address) {
    if (!StartsWith(address, StorePage)) return std::nullopt;
    std::string_view id = address.substr(StorePage.size());
    return id.substr(0, id.find('&'));
}

// The address that may really be opened; empty when it may not.
std::string SafeAddress(std::string_view address) {
    auto isControl = [](unsigned char letter) { return letter < ' ' || letter == 127; };
    if (address.size() > LongestAddress || std::any_of(address.begin(), address.end(), isControl)) return "";
    // Store pages come before the parsing below, because they are turned into a web address from
    // the settings. Without a store address there they are refused.
    if (std::optional<std::string_view> id = StoreId(address)) {
        std::string store = DeviceSettings::Load().storeAddress;
        // Encoded, so that a character such as "#" or "/" stays part of the id.
        return store.empty() ? "" : store + PercentEncode(*id);
    }
    std::string whole = Replace(address, " ", "%20"); // as browsers read it
    std::optional<Address> page = Address::Parse(whole);
    bool isAllowed = StartsWith(whole, "mailto:") || (page && page->IsSafe());
    return isAllowed ? whole : "";
}

} // namespace

Apps& Apps::StandIn() {
    return DesktopApps::Get();
}

DesktopApps& DesktopApps::Get() {
    static DesktopApps& apps = *new DesktopApps;
    return apps;
}

bool DesktopApps::OpenAddress(std::string_view address) {
    std::string safe = SafeAddress(address);
    if (safe.empty()) LogWarning("This address is not opened: " + std::string(address.substr(0, 200)));
    // The order matters: a refused address never reaches StartProgram, and a headless run counts
    // as open without starting anything.
    bool isOpen = !safe.empty() && (application.isHeadless || StartProgram({"xdg-open", safe}));
    // Notes the address as it was opened, so for a store page the web address and not the market
    // one.
    if (isOpen) opened.push_back(std::move(safe));
    OutsideScreen::Show(std::make_shared<AwayScreen>(isOpen ? 1 : 0));
    return isOpen;
}

std::optional<std::string_view> DesktopApps::StoreIdOf(std::string_view address) {
    return StoreId(address);
}

Path DesktopApps::InstalledFile() {
    return folders.data / "installed-apps.txt";
}

std::vector<std::string> DesktopApps::Installed() {
    // Read anew at each call, so changes to the file count at once. A missing file means no apps,
    // and line ends of "\r\n" work too.
    std::string text = ReadText(InstalledFile()).value_or("");
    std::erase(text, '\r');
    return Split(text, "\n", EmptyParts::Drop);
}

bool DesktopApps::IsInstalled(std::string_view id) {
    std::vector<std::string> ids = Installed();
    return std::ranges::find(ids, id) != ids.end();
}

bool DesktopApps::Open(std::string_view id) {
    bool isOpen = IsInstalled(id);
    // Nothing is started here; the id is only noted and logged.
    if (isOpen) opened.emplace_back(id);
    LogInfo((isOpen ? "On a phone this app would open now: " : "This app is not installed: ") +
            std::string(id));
    OutsideScreen::Show(std::make_shared<AwayScreen>(isOpen ? 1 : 0));
    return isOpen;
}

} // namespace engine
