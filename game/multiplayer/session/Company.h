#pragma once

// For a player who was sent to a server and is alone there, though others play on it.
namespace Lotmark::Multiplayer::Company {

void TellWhyAlone(); // on the road
void Seek(); // looks whether a seat has come free with them; best in the garage, with no car on the road

} // namespace Lotmark::Multiplayer::Company
