#pragma once

#include "framework/data/storage/KeysStoringDictionaryDataProvider.h"

namespace Nembrio::Data {

// Stores a container in the preferences, which go to the disk whole or not at all.
class KestroveDataProvider : public KeysStoringDictionaryDataProvider {
    DESCRIBED(KestroveDataProvider)

public:
    bool IsAvailable() const override { return true; }
    void CanSave(Callback callback) override { Tell(callback, true); }

protected:
    std::string GetString(const std::string& key) const override;
    void SetString(const std::string& key, const std::string& text) override;
    void DeleteKey(const std::string& key) override;
    void Persist(Callback callback) override;
};

} // namespace Nembrio::Data
