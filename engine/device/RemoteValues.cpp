/*
 * Reads named texts from a web address or a content file and keeps them as pairs of name and text.
 * Initialize sets the interval and posts the first Fetch, which picks the source by the prefix of
 * the setting. Both ways end in Take, which replaces the entries and raises fetched, or raises
 * failed.
 */
#include "engine/device/RemoteValues.h"

#include "engine/base/Clock.h"
#include "engine/base/FilesLater.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/device/DeviceSettings.h"
#include "engine/net/Http.h"

namespace engine {

namespace {

class FetchedValues : public RemoteValues {
public:
    void Initialize(double secondsBetweenFetches) override {
        interval = secondsBetweenFetches;
        Post([this] {
            initialized.Raise();
            Fetch();
        });
    }

    void Fetch() override {
        // Only a success sets lastFetch, so a failed fetch may be repeated at once. With an
        // interval of 600 and a success at 100, a call at 400 just raises fetched again, while one
        // at 700 reads anew.
        if (lastFetch && Clock::RealTime() - *lastFetch < interval) return Post([this] { fetched.Raise(); });
        const DeviceSettings settings = DeviceSettings::Load();
        const std::string& source = settings.remoteValues;
        if (source.starts_with("http://") || source.starts_with("https://")) {
            http.Send(HttpRequest(source)).Then([this](const Answer<HttpAnswer>& answer) {
                Take(answer.Value().Ok() ? std::optional(answer.Value().Text()) : std::nullopt);
            });
            return;
        }
        ReadTextLater(folders.FindContent(source).value_or(Path()))
            .Then([this](const Answer<std::optional<std::string>>& answer) { Take(answer.Value()); });
    }

    std::vector<std::pair<std::string, std::string>> Entries() override { return entries; }

private:
    void Take(const std::optional<std::string>& text) {
        try {
            JsonValue values = JsonValue::Read(text.value_or(""));
            // Cleared only after the text was parsed, so that text which is not JSON leaves the
            // earlier entries.
            entries.clear();
            for (const auto& [name, value] : values.Members()) entries.emplace_back(name, value.Text());
        } catch (const JsonError& error) {
            if (text) LogWarning(std::string("The remote values cannot be read: ") + error.what());
            return failed.Raise();
        }
        lastFetch = Clock::RealTime();
        fetched.Raise();
    }

    double interval = 0;
    std::optional<double> lastFetch;
    std::vector<std::pair<std::string, std::string>> entries;
};

} // namespace

RemoteValues& RemoteValues::StandIn() {
    // Never deleted, so callbacks that hold its this pointer stay valid.
    static RemoteValues& values = *new FetchedValues;
    return values;
}

} // namespace engine
