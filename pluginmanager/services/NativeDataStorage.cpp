#include "pluginmanager/services/NativeDataStorage.h"

namespace PM {

using namespace engine;

NativeDataStorage::SystemState NativeDataStorage::State() {
    return {};
}

NativeDataStorage::UserType NativeDataStorage::TypeOfUser() {
    return {};
}

bool NativeDataStorage::IsCloudAvailable() {
    return false;
}

void NativeDataStorage::SetInt(const std::string&, int) {}

void NativeDataStorage::SetFloat(const std::string&, float) {}

void NativeDataStorage::SetString(const std::string&, const std::string&) {}

int NativeDataStorage::GetInt(const std::string&, int) {
    return 0;
}

float NativeDataStorage::GetFloat(const std::string&, float) {
    return 0;
}

std::string NativeDataStorage::GetString(const std::string&, const std::string&) {
    return "";
}

void NativeDataStorage::RemoveKey(const std::string&) {}

void NativeDataStorage::Synchronize() {}

void NativeDataStorage::Reinitialize() {}

void NativeDataStorage::ResetValues() {}

} // namespace PM
