#pragma once

#include <filesystem>
#include <string>

namespace Nembrio::Networking {

// Another player in a process of his own, who keeps to the wall clock and takes orders; Peer.cpp lists them.
// Like the game, he starts it when he is master of a new room, and otherwise syncs once it has started.
class Peer {
public:
    Peer(std::string server, std::filesystem::path data);
    ~Peer() { Kill(); }
    Peer(const Peer&) = delete;

    std::string Do(const std::string& order); // answers what he says to it
    double Number(const std::string& order) { return std::stod(Do(order)); }
    int Heard(const std::string& what) { return int(Number("heard " + what)); } // how often
    // Asks until he gives this answer; false when he has not after so many seconds.
    bool Awaits(const std::string& order, const std::string& answer, double seconds = 30);

    void Freeze();
    void Kill();
    void Launch(); // anew after Kill, on the same data folder

private:
    std::string server;
    std::filesystem::path data;
    int process = 0;
    int line = -1;
};

double WallSeconds(); // the same in all processes
void Pass(double seconds);

} // namespace Nembrio::Networking
