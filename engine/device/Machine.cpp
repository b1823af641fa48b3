/*
 * Tells what a Linux machine is made of and gives the installation its id. The constructor reads
 * the system's files once and keeps the facts as members, so most questions are answered without
 * touching the disk. Facts that a file lacks are replaced by a fallback, such as the kernel's
 * release for a missing system version.
 */
#include "engine/device/Machine.h"

#include "engine/base/Files.h"
#include "engine/base/Guid.h"
#include "engine/device/Preferences.h"

#include <sys/utsname.h>
#include <unistd.h>

namespace engine {

namespace {

// The value of a line such as "name : value" or name="value", empty when there is none.
std::string ValueOf(std::string_view text, std::string_view name) {
    // The name has to stand at the start of a line, so it is sought with the line feed before it,
    // unless it opens the text.
    std::size_t at = text.starts_with(name) ? 0 : text.find("\n" + std::string(name));
    if (at == std::string_view::npos) return "";
    // Skips the line feed. At the start of the text this drops the first letter of the name
    // instead, which does no harm, as only what follows the separator is used.
    std::string_view line = text.substr(at + 1);
    line = line.substr(0, line.find('\n'));
    // Without a separator this starts at the end of the line and the value is empty.
    std::string_view value = line.substr(std::min(line.find_first_of(":="), line.size() - 1) + 1);
    std::size_t first = value.find_first_not_of(" \t\"");
    if (first == std::string_view::npos) return "";
    return std::string(value.substr(first, value.find_last_not_of(" \t\"") - first + 1));
}

// A Linux machine, read from what the system tells in files. The facts don't change while the game runs.
class LinuxMachine : public Machine {
public:
    LinuxMachine() {
        std::string processors = ReadText("/proc/cpuinfo").value_or("");
        processor = ValueOf(processors, "model name");
        std::string fastest = ReadText("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq").value_or("");
        // The kernel gives the highest frequency in kHz, so 3600000 becomes 3600. The fallback
        // from cpuinfo is in MHz already, but is the current speed.
        megahertz = fastest.empty() ? std::atof(ValueOf(processors, "cpu MHz").c_str())
                                    : std::atof(fastest.c_str()) / 1000;
        // The file ends with a line feed, which would otherwise end up in the model's name.
        model = ReadText("/sys/class/dmi/id/product_name").value_or("");
        while (model.ends_with('\n') || model.ends_with(' ')) model.pop_back();

        std::string about = ReadText("/etc/os-release").value_or("");
        utsname kernel{};
        uname(&kernel);
        system = ValueOf(about, "PRETTY_NAME");
        if (system.empty()) system = std::string("Linux ") + kernel.release;
        // The first candidate that yields digits wins. A release of "6.1.0-13-amd64" is cut to
        // "6.1.0".
        for (const std::string& candidate : {ValueOf(about, "VERSION_ID"), std::string(kernel.release)})
            if (version.empty()) version = candidate.substr(0, candidate.find_first_not_of("0123456789."));
        // Keeps the promise of at least two numbers: "12" becomes "12.0".
        if (version.find('.') == std::string::npos) version += ".0";
    }

    std::string Model() override { return model.empty() ? Name() : model; }
    std::string Processor() override { return processor; }
    int ProcessorCount() override {
        // The library answers 0 when it can't tell the number.
        return static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
    }
    int ProcessorMHz() override { return static_cast<int>(megahertz); }
    int MemoryMB() override {
        // Pages of 4096 bytes count as 4 KB each, so 4194304 pages make 16384 MB.
        return static_cast<int>(sysconf(_SC_PHYS_PAGES) * (sysconf(_SC_PAGESIZE) / 1024) / 1024);
    }
    std::string System() override { return system; }
    std::string SystemFamily() override { return "Linux"; }
    std::string SystemVersion() override { return version; }

private:
    std::string model;
    std::string processor;
    double megahertz = 0;
    std::string system;
    std::string version;
};

} // namespace

Machine& Machine::StandIn() {
    static Machine& machine = *new LinuxMachine;
    return machine;
}

GraphicsCard Machine::Graphics() {
    GraphicsCard card = GraphicsCard::Get();
    // A memory of 0 means that the driver told none; a machine with 16384 MB then counts 4096.
    if (card.memory == 0) card.memory = MemoryMB() / 4;
    return card;
}

std::string Machine::InstallationId() {
    constexpr const char* name = "device.installationId";
    if (!preferences.Has(name)) {
        preferences.SetText(name, NewGuid().Text());
        // Written out at once, so that the id is the same at the next start even if the game ends
        // abruptly.
        preferences.Flush();
    }
    return preferences.GetText(name);
}

} // namespace engine
