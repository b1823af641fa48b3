/*
 * Books the time of nested stretches by class and name, and prints it as two tables. At both ends
 * of a stretch, the time since the last change goes to the innermost one running, so an outer
 * stretch doesn't count what inner ones take. Begin and End must pair up like a stack, which the
 * lifetime of a Stretch provides. All share one set of books that no lock guards, so stretches
 * belong on one thread.
 */
#include "engine/scene/Times.h"

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/reflect/Class.h"

#include <chrono>
#include <map>

namespace engine {

namespace {

struct Cost {
    std::int64_t calls = 0;
    double seconds = 0;
};

struct Books {
    // Map nodes stay put while others are added, so the pointers in running stay valid. The key
    // only views the name, whose text must live as long as the books.
    std::map<std::pair<const Class*, std::string_view>, Cost> costs;
    std::vector<Cost*> running; // the innermost one last
    std::chrono::steady_clock::time_point lastChange;
    std::int64_t firstFrame = 0;

    // The time since the last change belongs to the innermost stretch.
    void Charge() {
        auto now = std::chrono::steady_clock::now();
        // With nothing running the time is dropped, but lastChange still moves on, so the next
        // stretch doesn't inherit the gap.
        if (!running.empty())
            running.back()->seconds += std::chrono::duration<double>(now - lastChange).count();
        lastChange = now;
    }
};

Books& TheBooks() {
    static Books& books = *new Books;
    return books;
}

// "engine/physics" for all that lies below that folder.
std::string RoomOf(const Path& folder) {
    Path room;
    for (const Path& part : folder) {
        // Takes two parts at most: "engine/physics/joints" gives "engine/physics".
        if (std::distance(room.begin(), room.end()) < 2) room /= part;
    }
    return room;
}

std::string Table(std::string_view heading, const std::map<std::string, Cost>& costs, double frames) {
    std::vector<std::pair<std::string, Cost>> lines(costs.begin(), costs.end());
    std::ranges::sort(lines, std::greater(), [](const auto& line) { return line.second.seconds; });
    std::string table = Format("ms/frame    calls  {0}\n", heading);
    for (const auto& [name, cost] : lines)
        table += Format("{0,8:0.0000} {1,8}  {2}\n", cost.seconds * 1000 / frames, cost.calls, name);
    return table;
}

} // namespace

void Times::Measure() {
    isMeasuring = true;
    TheBooks().firstFrame = Clock::FrameCount();
}

void Times::Begin(const Class* type, const char* name) {
    Books& books = TheBooks();
    // Must come before the push, while the outer stretch is still last. If it runs 2 ms, an inner
    // one 3 ms and it again 1 ms, both end up with 3 ms.
    books.Charge();
    books.running.push_back(&books.costs[{type, name}]);
    ++books.running.back()->calls;
}

void Times::End() {
    TheBooks().Charge();
    TheBooks().running.pop_back();
}

std::string Times::Report() {
    std::map<std::string, Cost> rooms, parts;
    for (const auto& [key, cost] : TheBooks().costs) {
        auto [type, name] = key;
        std::string room = RoomOf(type ? Path(type->Room()) : Path(name).parent_path());
        parts[(type ? type->Name() + "." : "") + std::string(name)] = cost;
        rooms[room].calls += cost.calls;
        rooms[room].seconds += cost.seconds;
    }
    // At least 1, so that a report in the frame where measuring began doesn't divide by zero.
    double frames = double(std::max<std::int64_t>(1, Clock::FrameCount() - TheBooks().firstFrame));
    return Table("room", rooms, frames) + Table("hook or work", parts, frames);
}

} // namespace engine
