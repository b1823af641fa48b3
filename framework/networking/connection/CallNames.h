#pragma once

#include <string>

// The calls that the layer makes on other players. content/Online/rights.json says who may make which.
namespace Nembrio::Networking::VeltranCore::CallNames {

inline const std::string Message = "MessageRecived";                 // id, three values
inline const std::string InternalMessage = "InternalMessageRecived"; // id, four values
inline const std::string Input = "RecivedInput";                     // packed input, execution time
inline const std::string StartGame = "StartGameRecived";             // server time
inline const std::string SyncRequest = "SyncRequestRecived";         // who asks
inline const std::string SyncAnswer = "SyncRequestResponceRecived";  // a list of NetworkInstantiateData
inline const std::string Instantiate = "NetworkInstantiateInternal"; // template, position, rotation, view
inline const std::string Resend = "ResendFullSyncData";
inline const std::string WaitTime = "ReciveToTT"; // send time, the sender's own average; only ever received

} // namespace Nembrio::Networking::VeltranCore::CallNames
