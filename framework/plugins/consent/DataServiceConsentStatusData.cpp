/*
 * Keeps consent statuses as properties in the data service's default local container, each under
 * the key from GetConsentStatusPrefKey. Initialize listens for the end of the container's loading,
 * which completes the answer that WaitForInitialization hands out. Reads and writes both go
 * through PropertyOf, which first checks for the service and a container key. When that check
 * fails, a read gives Unknown and a write is dropped. A set status changes the property, and
 * SaveConsentStatuses then asks the service to save the container.
 */
#include "framework/plugins/consent/DataServiceConsentStatusData.h"

#include "framework/core/Core.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"

namespace Nembrio::Privacy {

using namespace engine;

DESCRIBE(DataServiceConsentStatusData) {
    c.Name("Nembrio.Privacy.Data.DataServiceConsentStatusData").Base<Described, IConsentStatusData>();
}

void DataServiceConsentStatusData::Initialize() {
    if (!Core::Data()) {
        return Exceptions::Throw(std::logic_error(
            "DataServiceConsentStatusData requires Data module that is not installed. Either install Data "
            "module or change '$consentStatusDataTypeName' in '$ConsentConfigNode'."));
    }
    // Success and failure share one handler, because a failed load must end the wait too. With
    // success alone, a caller of WaitForInitialization could wait forever.
    Core::Data()->ContainerInitializationSucceeded.Add(this,
                                                       &DataServiceConsentStatusData::OnContainerSettled);
    Core::Data()->ContainerInitializationFailed.Add(this, &DataServiceConsentStatusData::OnContainerSettled);
}

void DataServiceConsentStatusData::OnContainerSettled(const std::string& key) {
    // The events carry the key of the container concerned, and those of other containers must not
    // end the wait.
    if (key == Core::Data()->DefaultLocalContainerKey()) settled.Give();
}

Answer<> DataServiceConsentStatusData::WaitForInitialization() {
    const Ref<Data::IDataService>& data = Core::Data();
    if (!data) return Answer<>::Given();
    const std::string& key = data->DefaultLocalContainerKey();
    // Waits only while a load can still end: the container exists, is not initialized yet and its
    // data has a correct format. In the other cases the answer is given at once.
    bool isToCome =
        data->HasContainer(key) && !data->IsContainerInitialized(key) && data->IsDataFormatCorrect(key);
    return isToCome ? settled : Answer<>::Given();
}

bool DataServiceConsentStatusData::CheckContainer() {
    if (!Core::Data()) {
        Log::Error("IDataService not found. Make sure Data module is installed when using "
                   "'DataServiceConsentStatusData'.");
        return false;
    }
    if (Core::Data()->DefaultLocalContainerKey().empty()) {
        Log::Error(
            "DataServiceConsentStatusData requires 'DefaultLocalContainerKey' to be set. Setting/Getting "
            "status of consents will not work.");
        return false;
    }
    return true;
}

Ref<SmartProperty<ConsentStatus>> DataServiceConsentStatusData::PropertyOf(ConsentType type) {
    if (!CheckContainer()) return nullptr;
    // Unknown is passed as the default, so a status that was never stored reads as Unknown.
    return Core::Data()->GetProperty<ConsentStatus>(GetConsentStatusPrefKey(type), ConsentStatus::Unknown,
                                                    Core::Data()->DefaultLocalContainerKey());
}

ConsentStatus DataServiceConsentStatusData::GetConsentStatus(ConsentType type) const {
    Ref<SmartProperty<ConsentStatus>> status = PropertyOf(type);
    return status ? status->Value() : ConsentStatus::Unknown;
}

void DataServiceConsentStatusData::SetConsentStatus(ConsentType type, ConsentStatus status) {
    if (Ref<SmartProperty<ConsentStatus>> stored = PropertyOf(type)) stored->SetValue(status);
}

Answer<bool> DataServiceConsentStatusData::SaveConsentStatuses() {
    if (!CheckContainer()) return Answer<bool>::Given(false);
    Answer<bool> saved;
    // The callback holds a copy of the answer that is returned below, and giving to the copy
    // completes it for the caller.
    Core::Data()->Save(Core::Data()->DefaultLocalContainerKey(),
                       [saved](const std::string&, bool succeeded) { saved.Give(succeeded); });
    return saved;
}

} // namespace Nembrio::Privacy
