#pragma once

#include "engine/base/Event.h"

namespace Nembrio::Data {

class IDataConflict;
class IDataConflictResolutionStatus;
class IReadonlyDataContainer;

// What the data service tells its listeners.
struct DataEvents {
    using KeyEvent = engine::Event<const std::string&>;

    // With the key of the container.
    KeyEvent WillInitializeContainer;
    KeyEvent ContainerInitializationSucceeded;
    KeyEvent ContainerInitializationFailed;
    KeyEvent DataFormatError; // its data can't be read; nothing will be saved over them
    KeyEvent WillSaveContainer;
    KeyEvent SavingContainerSucceeded;
    KeyEvent SavingContainerFailed;

    // With the key of the property.
    KeyEvent PropertyCreated; // not for those that are loaded
    KeyEvent PropertyRemoved;
    KeyEvent PropertyDeleted; // follows each PropertyRemoved
    KeyEvent WillSaveProperty;
    KeyEvent SavingPropertySucceeded;
    KeyEvent SavingPropertyFailed;

    engine::Event<const std::string&> DataSaveError; // says what went wrong

    // A provider holds two versions of the data and waits for a choice; see "framework/data/conflicts".
    engine::Event<const engine::Ref<IDataConflict>&> DataConflict;
    engine::Event<const engine::Ref<IDataConflictResolutionStatus>&> DataConflictResolutionFinished;
    // The same for one container and the current profile: the container's key, the current and the
    // alternative data, and what to call to use the one or the other.
    engine::Event<const std::string&, const engine::Ref<IReadonlyDataContainer>&,
                  const engine::Ref<IReadonlyDataContainer>&, const engine::Delegate<void()>&,
                  const engine::Delegate<void()>&>
        DataConflictLegacy;
};

} // namespace Nembrio::Data
