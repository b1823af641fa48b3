#pragma once

#include "engine/base/Format.h"
#include "framework/data/DataService.h"
#include "framework/data/storage/KeysStoringDictionaryDataProvider.h"
#include "tests/support/CoreTest.h"

#include <map>

namespace Nembrio::Data {

constexpr const char* OneText = "Nembrio.Data.StringContainerToDictionaryProviderFormatter";
constexpr const char* Entries = "Nembrio.Data.DictionaryContainerFormatter";
constexpr const char* InPreferences = "Nembrio.Data.KestroveDataProvider";
constexpr const char* InMemory = "Nembrio.Data.MemoryProvider";

// A second storage, which a test can switch off and make slow.
class MemoryProvider : public KeysStoringDictionaryDataProvider {
    DESCRIBED(MemoryProvider)

public:
    bool IsAvailable() const override { return isAvailable; }
    void Initialize(bool readOnly, Callback callback) override;
    void CanSave(Callback callback) override { callback(true); }

    inline static bool isAvailable = true;
    inline static bool startsLate = false; // by one frame
    inline static std::map<std::string, std::string> texts;

protected:
    std::string GetString(const std::string& key) const override {
        return texts.contains(key) ? texts[key] : "";
    }
    void SetString(const std::string& key, const std::string& text) override { texts[key] = text; }
    void DeleteKey(const std::string& key) override { texts.erase(key); }
    void Persist(Callback callback) override { callback(true); }
};

class DataTest : public CoreTest {
protected:
    using Texts = std::vector<std::string>;

    static IDataService& Data() { return *Core::Data(); }
    static engine::Ref<SmartProperty<int>> Number(std::string_view key,
                                                  std::string_view container = "Local") {
        return Data().GetProperty<int>(key, container);
    }

    // Pieces of the configuration.
    static std::string Definition(const char* formatter, const char* format = "Binary",
                                  const char* provider = InPreferences);
    static std::string Container(const std::string& key, const std::string& definitions,
                                 const std::string& settings = "");
    void Configure(const std::string& containers, const std::string& settings = "");

    // In frames so short that waiting for the disk doesn't bring about an automatic save.
    // Hands a callback of either form to the request, and gives the answer.
    template <class F>
    bool Await(F request) {
        auto answers = std::make_shared<std::vector<bool>>();
        request([answers](const auto&... arguments) { answers->push_back(Last(arguments...)); });
        WaitUntil([&] { return !answers->empty(); });
        RunFrames(5);
        EXPECT_EQ(answers->size(), 1u);
        return !answers->empty() && answers->front();
    }
    bool Save(const std::string& container = "Local") {
        return Await([&](KeyCallback done) { Data().Save(container, done); });
    }
    bool SaveProperty(const std::string& key) {
        return Await([&](KeyCallback done) { Data().SaveProperty(key, done); });
    }

    // Starts again from what is on the disk now, or was at an earlier moment, as after a killed process.
    void Crash() { CrashWith(Disk()); }
    void CrashWith(const std::string& disk);
    static std::string Disk();
    // The same, with this stored text cut in half.
    void CrashWithHalf(const std::string& storageKey);
    static Texts Dumps();

    // Collects the keys that an event brings.
    Texts& Listen(DataEvents::KeyEvent& event);

private:
    static bool Last(bool succeeded) { return succeeded; }
    static bool Last(const std::string&, bool succeeded) { return succeeded; }

    std::list<Texts> heard;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Nembrio::Data
