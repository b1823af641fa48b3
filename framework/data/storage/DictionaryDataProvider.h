#pragma once

#include "framework/data/storage/IDataProvider.h"

namespace Nembrio::Data {

// Base of providers whose storage keeps texts by key. It puts the profile before each key: "p1#chunk_0_0".
class DictionaryDataProvider : public engine::Described, public IDataProvider {
    DESCRIBED(DictionaryDataProvider)

public:
    bool IsInitialized() const override { return isInitialized; }
    void Initialize(bool readOnly, Callback callback) override;
    void Deinitialize() override { isInitialized = false; }

    void LoadAll() override;
    void Load(const std::string& key) override;
    void SaveAll(Callback callback) override;
    void SaveProperties(const std::vector<std::string>& keys, Callback callback) override;
    void DeleteAll(Callback callback) override;

protected:
    static std::string CreateProfileString(const std::string& key, const std::string& profile);

    // By keys without the profile.
    virtual std::vector<std::string> GetAllDataKeys() = 0;
    virtual void SetProfileString(const std::string& key, const std::string& text);
    virtual void DeleteProfileKey(const std::string& key);
    virtual void WillPersist() {}

    // The storage itself, by full keys. A missing key reads as the empty text.
    virtual std::string GetString(const std::string& key) const = 0;
    virtual void SetString(const std::string& key, const std::string& text) = 0;
    virtual void DeleteKey(const std::string& key) = 0;
    virtual void Persist(Callback callback) = 0;

private:
    void FinishSave(Callback callback);

    bool isInitialized = false;
};

} // namespace Nembrio::Data
