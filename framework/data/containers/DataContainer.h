#pragma once

#include "framework/data/config/DataContainerConfiguration.h"
#include "framework/data/containers/IReadonlyDataContainer.h"
#include "framework/data/properties/PropertyData.h"
#include "framework/data/storage/IDataProvider.h"

namespace Nembrio::Data {

// Turns records into texts for a provider, and back.
//
// A change takes its values inside the call, but may be encoded later and so be overtaken by the next one.
// Each therefore gets a number, and a text never replaces one with a higher number.
class DataContainer : public engine::Described, public IReadonlyDataContainer {
    DESCRIBED(DataContainer)

public:
    static constexpr const char* ProviderSaveError = "Save failed becase of provider error.";

    struct UnreadableText {
        std::string text;
        std::string reason;
    };
    struct Loaded {
        engine::Ref<Records> records; // none when something is stored and none of it can be read
        std::vector<UnreadableText> unreadable;
    };

    DataContainer(engine::Ref<IDataProvider> provider, SerializationFormat format)
        : provider(std::move(provider)), format(format) {}

    bool IsInitialized() const override { return provider->IsInitialized(); }
    void Initialize(Callback callback) override { provider->Initialize(true, std::move(callback)); }

    // Another one of this kind and format.
    engine::Ref<DataContainer> CreateAlike(engine::Ref<IDataProvider> otherProvider) const;

    virtual Loaded LoadAll() = 0;
    virtual engine::Ref<PropertyData> Load(const std::string& key) = 0; // reports what it can't read
    // Logs why, and keeps each text in a file for whoever wants to rescue it. Answers whether all are on the
    // disk.
    bool Report(const std::vector<UnreadableText>& unreadable) const;

    // Immediate changes are encoded inside the call.
    virtual void SaveAll(const RecordList& records, bool isImmediate, SaveCallback callback) = 0;
    virtual void SaveProperties(const RecordList& records, bool isImmediate, SaveCallback callback) = 0;
    virtual void SaveProperty(const engine::Ref<PropertyData>& record, bool isImmediate,
                              SaveCallback callback);
    // Deletes nothing unless it holds all of the keys.
    virtual void DeleteProperties(const std::vector<std::string>& keys, bool isImmediate,
                                  Callback callback) = 0;
    void DeleteAll(Callback callback);
    void ClearProfileData(const std::string& profileIdentifier, Callback callback);

    const engine::Ref<IDataProvider> provider;
    bool serializeOnThread = false;

protected:
    using Number = std::uint64_t;
    using TextCallback = std::function<void(bool succeeded, std::string textOrError)>;

    Number NextNumber() { return ++lastNumber; }
    virtual void ForgetRecords() = 0;

    // The container lives until the callback has come.
    void Serialize(engine::Described& object, bool isImmediate, TextCallback callback);
    // None when the text is empty or unreadable.
    template <class T>
    engine::Ref<T> Deserialize(const std::string& text, std::vector<UnreadableText>& unreadable) const;

    static Callback WithError(SaveCallback callback, const char* errorOnFailure);

    Number wholeContentNumber = 0; // of the last change that replaced everything

private:
    engine::Ref<ISmartProperty> FindProperty(const std::string& key) override;
    bool Dump(const std::string& text) const;

    SerializationFormat format;
    Number lastNumber = 0;
};

} // namespace Nembrio::Data
