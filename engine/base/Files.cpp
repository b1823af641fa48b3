#include "engine/base/Files.h"

#include <fcntl.h>
#include <set>
#include <sys/stat.h>
#include <unistd.h>

namespace engine {

namespace fs = std::filesystem;

namespace {

// An open file of the system that closes itself.
class Descriptor {
public:
    Descriptor(const Path& file, int flags) : number(open(file.c_str(), flags | O_CLOEXEC, 0666)) {}
    Descriptor(const Descriptor&) = delete;
    ~Descriptor() {
        if (number >= 0) close(number);
    }
    explicit operator bool() const { return number >= 0; }

    int number;
};

std::error_code LastError() {
    return {errno, std::generic_category()};
}

// Reads to the end, because files that the system makes up have no length beforehand.
bool ReadInto(const Path& file, auto& content) {
    Descriptor source(file, O_RDONLY);
    struct stat about;
    if (!source || fstat(source.number, &about) != 0) return false;
    content.resize(static_cast<std::size_t>(about.st_size) + 1);
    std::size_t done = 0;
    while (true) {
        ssize_t count = read(source.number, content.data() + done, content.size() - done);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return false;
        if (count == 0) break;
        done += static_cast<std::size_t>(count);
        if (done == content.size()) content.resize(done * 2 + 4096);
    }
    content.resize(done);
    return true;
}

bool WriteAll(int file, ByteView bytes) {
    while (!bytes.empty()) {
        ssize_t count = write(file, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return false;
        bytes = bytes.subspan(static_cast<std::size_t>(count));
    }
    return true;
}

// Where a file is written before it takes its name; another process may be writing the same one.
Path Beside(Path file) {
    return file += "." + std::to_string(getpid()) + ".new";
}

// Two threads that write the same file take turns.
std::mutex& TurnFor(const Path& file) {
    static std::array<std::mutex, 16> turns;
    return turns[fs::hash_value(file) % turns.size()];
}

// Puts the finished file in its place; the folder is synced too, or a power cut could forget the new name.
FileResult TakePlace(const Path& written, const Path& file) {
    if (rename(written.c_str(), file.c_str()) != 0) return {LastError()};
    Descriptor folder(file.has_parent_path() ? file.parent_path() : Path("."), O_RDONLY | O_DIRECTORY);
    if (folder) fsync(folder.number);
    return {};
}

FileResult WriteBeside(const Path& beside, ByteView bytes) {
    Descriptor target(beside, O_WRONLY | O_CREAT | O_TRUNC);
    if (!target || !WriteAll(target.number, bytes) || fsync(target.number) != 0) return {LastError()};
    return {};
}

FileResult MoveToOtherDisk(const Path& from, const Path& to) {
    std::error_code error;
    Path beside = Beside(to);
    fs::copy(from, beside, fs::copy_options::recursive | fs::copy_options::overwrite_existing, error);
    if (!error) fs::rename(beside, to, error);
    std::error_code ignored;
    fs::remove_all(error ? beside : from, ignored);
    return {error};
}

} // namespace

bool FileResult::DiskFull() const {
    return error == std::errc::no_space_on_device ||
           error == std::error_code(EDQUOT, std::generic_category());
}

std::optional<std::string> ReadText(const Path& file) {
    std::string text;
    if (!ReadInto(file, text)) return std::nullopt;
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
    return text;
}

std::optional<Bytes> ReadBytes(const Path& file) {
    Bytes bytes;
    if (!ReadInto(file, bytes)) return std::nullopt;
    return bytes;
}

FileResult WriteText(const Path& file, std::string_view text) {
    return WriteBytes(file, AsBytes(text));
}

FileResult WriteBytes(const Path& file, ByteView bytes) {
    if (file.has_parent_path())
        if (FileResult made = MakeFolder(file.parent_path()); !made) return made;
    std::lock_guard turn(TurnFor(file));
    Path beside = Beside(file);
    FileResult result = WriteBeside(beside, bytes);
    if (result) result = TakePlace(beside, file);
    if (!result) unlink(beside.c_str());
    return result;
}

FileResult Append(const Path& file, std::string_view text) {
    if (file.has_parent_path())
        if (FileResult made = MakeFolder(file.parent_path()); !made) return made;
    Descriptor target(file, O_WRONLY | O_CREAT | O_APPEND);
    if (!target || !WriteAll(target.number, AsBytes(text))) return {LastError()};
    return {};
}

bool Exists(const Path& path) {
    std::error_code ignored;
    return fs::exists(path, ignored);
}

std::optional<std::uint64_t> Length(const Path& file) {
    std::error_code error;
    std::uint64_t length = fs::file_size(file, error);
    if (error) return std::nullopt;
    return length;
}

std::vector<std::string> List(const Path& folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        names.push_back(entry->path().filename());
    std::sort(names.begin(), names.end());
    return names;
}

FileResult MakeFolder(const Path& folder) {
    std::error_code error;
    fs::create_directories(folder, error);
    return {error};
}

FileResult Move(const Path& from, const Path& to) {
    std::error_code error;
    fs::rename(from, to, error);
    if (error == std::errc::cross_device_link) return MoveToOtherDisk(from, to);
    return {error};
}

FileResult Delete(const Path& path) {
    std::error_code error;
    fs::remove_all(path, error);
    return {error};
}

std::optional<Path> Inside(const Path& folder, std::string_view name) {
    Path relative = Path(name).lexically_normal();
    bool leaves = relative.is_absolute() || relative.empty() || relative == "." || *relative.begin() == "..";
    if (leaves || name.find('\0') != std::string_view::npos) return std::nullopt;
    return folder / relative;
}

std::optional<Path> Folders::FindContent(std::string_view name) const {
    for (const Path& root : content)
        if (std::optional<Path> path = Inside(root, name); path && Exists(*path)) return path;
    return std::nullopt;
}

std::vector<std::string> Folders::ListContent(std::string_view folder) const {
    std::set<std::string> names;
    for (const Path& root : content) {
        std::optional<Path> path = folder.empty() ? root : Inside(root, folder);
        if (!path) continue;
        for (std::string& name : List(*path)) names.insert(std::move(name));
    }
    return {names.begin(), names.end()};
}

} // namespace engine
