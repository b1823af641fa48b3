/*
 * Reads the command line in one pass from left to right into an Arguments value. Each text is
 * tried as --help, then as a switch from a table, then as --host with its optional address, and
 * last as a name that needs a value. The first one that fits nowhere ends the reading with a
 * message and the usage on the error stream. What depends on two arguments together is settled
 * after the loop.
 */
#include "app/Arguments.h"

#include "engine/base/Number.h"

#include <iostream>

namespace app {

namespace {

constexpr int FramesBeforeScreenshot = 60; // unless asked otherwise: enough for everything to be loaded

constexpr std::string_view Usage =
    "Arguments:\n"
    "  --scene PATH        starts with this scene of content/\n"
    "  --template PATH     shows this template of content/ alone\n"
    "  --headless          without window and sound\n"
    "  --frames N          ends after N frames of 1/60 s, with status 1 if an error was logged\n"
    "  --screenshot FILE   writes the last picture as PNG and ends\n"
    "  --size WxH          size of the picture, else 1280x720 or what the display has room for\n"
    "  --data DIR          folder for saves and preferences\n"
    "  --host [ADDR]       serves rooms too, on [HOST][:PORT], and prints the command for the others\n"
    "  --join SERVER       plays on the server HOST[:PORT][#KEY]\n"
    "  --debug             for testers: F12 opens the debug window; saves and rooms are kept apart\n"
    "  --partners          with adverts and more from simulated partners; saves are kept apart\n"
    "  --times             prints at the end what each room and class cost per frame\n";

// An argument that takes no value.
struct Switch {
    std::string_view name;
    // A pointer to a member, so that a new switch takes one row in the table below and no code in
    // Read.
    bool Arguments::*field;
};
constexpr Switch Switches[] = {{"--headless", &Arguments::isHeadless},
                               {"--debug", &Arguments::isDebug},
                               {"--partners", &Arguments::hasPartners},
                               {"--times", &Arguments::showsTimes}};

bool ReadSize(std::string_view text, Arguments& arguments) {
    // "800x600" is split at the first x into 800 and 600. "800" has no x and fails. Both numbers
    // are checked before the first assignment, so a refused size changes nothing.
    std::size_t middle = text.find('x');
    if (middle == text.npos) return false;
    auto width = engine::ParseInt(text.substr(0, middle));
    auto height = engine::ParseInt(text.substr(middle + 1));
    if (!width || !height || *width < 1 || *height < 1) return false;
    arguments.width = *width;
    arguments.height = *height;
    arguments.hasSize = true;
    return true;
}

bool ReadValue(std::string_view name, const std::string& value, Arguments& arguments) {
    if (value.empty()) return false;
    if (name == "--size") return ReadSize(value, arguments);
    // Text that is no number becomes 0 here, so one comparison refuses it together with zero and
    // negative counts.
    if (name == "--frames") return (arguments.frames = engine::ParseInt(value).value_or(0)) > 0;
    // --join is refused after --host, and Read refuses --host after --join, so the two exclude
    // each other in either order.
    if (name == "--scene")
        arguments.scene = value;
    else if (name == "--template")
        arguments.templatePath = value;
    else if (name == "--screenshot")
        arguments.screenshot = value;
    else if (name == "--data")
        arguments.data = value;
    else if (name == "--join" && !arguments.host)
        arguments.join = value;
    else
        return false;
    return true;
}

} // namespace

std::optional<Arguments> Arguments::Read(int count, char** texts) {
    Arguments arguments;
    for (int i = 1; i < count; ++i) {
        std::string_view name = texts[i];
        if (name == "--help") {
            std::cout << Usage << std::flush;
            arguments.wantsHelp = true;
            return arguments;
        }
        if (auto found = std::ranges::find(Switches, name, &Switch::name); found != std::end(Switches)) {
            arguments.*found->field = true;
            continue;
        }
        if (name == "--host" && arguments.join.empty()) {
            // An empty string here still means that rooms are served; only an unset host means
            // that they are not.
            arguments.host = i + 1 < count && texts[i + 1][0] != '-' ? texts[++i] : "";
            continue;
        }
        // Only two dashes mark a new name here, so "--frames -5" takes "-5" as its value and the
        // message shows both.
        bool hasValue = i + 1 < count && !std::string_view(texts[i + 1]).starts_with("--");
        std::string value = hasValue ? texts[++i] : "";
        if (!ReadValue(name, value, arguments)) {
            std::cerr << "Not understood: " << name << " " << value << "\n" << Usage;
            return std::nullopt;
        }
    }
    // Done after the loop, so that --frames counts on either side of --screenshot. 0 can only mean
    // that it was not given.
    if (!arguments.screenshot.empty() && arguments.frames == 0) arguments.frames = FramesBeforeScreenshot;
    return arguments;
}

} // namespace app
