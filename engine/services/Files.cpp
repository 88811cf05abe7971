/*
 * Turns names into paths and reads, writes, replaces and measures files on disk. A look-up tries
 * the remembered results, the search folders in order, the writable folder and last the archives,
 * whose files are unpacked into the writable folder. One mutex guards the folders, archives and
 * remembered results; it is not recursive, so code that holds it must not call a function that
 * locks it again. Changing the folders or archives drops all remembered look-ups, while writing or
 * removing a file drops those that its path could answer.
 */
#include "engine/services/Files.h"

#include "engine/base/Log.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <unistd.h>
#include <zip.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <filesystem>
#include <memory>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <utility>

/// Closes the file at the end, whatever happens.
class Files::OpenFile {
public:
    // The mode 0600 matters only where O_CREAT makes a new file. An object counts even if opening
    // failed, to match the destructor.
    OpenFile(const std::string& path, int flags) : file_(open(path.c_str(), flags | O_CLOEXEC, 0600)) { ++count_; }
    ~OpenFile() {
        close();
        --count_;
    }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;

    /// How many there are.
    static int count() { return count_; }

    explicit operator bool() const { return file_ >= 0; }
    operator int() const { return file_; }
    // The descriptor becomes -1 before the result is known, so the destructor can't close it
    // twice. Closing again counts as success.
    bool close() { return file_ < 0 || ::close(std::exchange(file_, -1)) == 0; }

private:
    static inline std::atomic<int> count_ = 0;
    int file_;
};

namespace {

using Files::OpenFile;
using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;

// The mutex guards every other member, and the reading of the archives too. An empty path in
// `found` means that the name was looked up and is nowhere.
struct State {
    std::mutex mutex;
    std::vector<std::string> folders;
    std::vector<Archive> archives;
    std::string writableFolder = "./";
    std::unordered_map<std::string, std::string> found;
};

/// Never destroyed: workers may still read files while the program ends.
State& state() {
    static auto& state = *new State();
    return state;
}

// A lone "/" stays, as the root has no other name.
std::string withoutSlash(std::string_view path) {
    while (path.size() > 1 && path.back() == '/') path.remove_suffix(1);
    return std::string(path);
}

bool isFile(const std::string& path) {
    struct stat info;
    return stat(path.c_str(), &info) == 0 && S_ISREG(info.st_mode);
}

// Reads at a given position without moving a shared one, so several threads can use one
// descriptor. The content is shorter than asked for when the file ends early; a read error gives
// none.
std::optional<std::string> readPart(int file, size_t start, size_t length) {
    std::string content(length, '\0');
    length = 0;
    while (length < content.size()) {
        ssize_t count = pread(file, content.data() + length, content.size() - length, start + length);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return std::nullopt;
        if (count == 0) break;
        length += count;
    }
    content.resize(length);
    return content;
}

// One call may write only a part, so it goes on with the rest until nothing is left.
bool writeAll(int file, std::string_view content) {
    while (!content.empty()) {
        ssize_t count = ::write(file, content.data(), content.size());
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        content.remove_prefix(count);
    }
    return true;
}

/// A reader sees the old file or the new one.
bool replaceFile(const std::string& path, std::string_view content) {
    std::string fresh = path + ".new";
    OpenFile file(fresh, O_WRONLY | O_CREAT | O_TRUNC);
    // The order matters: the data must be on disk before the rename makes it visible, or a power
    // cut could leave the new name with incomplete content. The fresh file lies in the same
    // folder, as a rename can't cross file systems.
    bool written = file && writeAll(file, content) && fdatasync(file) == 0 && file.close() &&
                   rename(fresh.c_str(), path.c_str()) == 0;
    if (written) return true;
    // Logged before `unlink`, which may overwrite errno.
    logLine("can't write %s: %s", path, std::strerror(errno));
    unlink(fresh.c_str());
    return false;
}

/// "" when it is damaged, or isn't in there.
std::string readFrom(zip_t* archive, const std::string& name) {
    constexpr uint64_t largest = 1ull << 30;
    zip_stat_t info;
    if (zip_stat(archive, name.c_str(), 0, &info) != 0 || info.size > largest) return "";
    std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(archive, info.index, 0), &zip_fclose);
    std::string content(info.size, '\0');
    // The sum over all bytes is checked at the very end.
    char end = 0;
    bool isWhole = file && zip_fread(file.get(), content.data(), info.size) == static_cast<int64_t>(info.size) &&
                   zip_fread(file.get(), &end, 1) == 0;
    return isWhole ? content : "";
}

/// Look-ups that may lead to a file which has changed.
void forgetLookupsOf(std::string_view path) {
    std::lock_guard lock(state().mutex);
    // The path "/data/game/a/b.png" drops the look-ups of "a/b.png" and "b.png". Remembered misses
    // go the same way, so a file just written is found.
    std::erase_if(state().found, [&](const auto& entry) { return path.ends_with(entry.first); });
}

/// Puts a file that only an archive has into its place in the game's own folder.
bool unpack(const std::string& name, const std::string& path) {
    // A name with ".." could lead out of the game's own folder.
    if (name.find("..") != std::string::npos) return false;
    // Runs with the mutex held by `resolve`. That is why it calls `replaceFile` and not
    // `Files::write`, which would lock it again. An entry that is damaged or empty lets the next
    // archive have its turn.
    for (const Archive& archive : state().archives)
        if (std::string content = readFrom(archive.get(), name); !content.empty())
            return Files::createFolder(path.substr(0, path.rfind('/'))) && replaceFile(path, content);
    return false;
}

}  // namespace

std::string Files::resolve(std::string_view name) {
    if (name.empty()) return "";
    std::string key(name);
    if (name.front() == '/') return isFile(key) ? key : "";

    std::lock_guard lock(state().mutex);
    auto known = state().found.find(key);
    if (known != state().found.end()) return known->second;

    std::string result;
    for (const std::string& folder : state().folders)
        if (isFile(result = folder + key)) return state().found[key] = result;
    result = state().writableFolder + key;
    // Archives are tried only if the writable folder lacks the file, so each is unpacked once and
    // then found on disk. A miss is remembered as "" until look-ups are forgotten.
    if (!isFile(result) && !unpack(key, result)) result.clear();
    return state().found[key] = result;
}

bool Files::fallBack(std::string_view name) {
    // Resolved before locking, since `resolve` takes the same mutex.
    std::string key(name), damaged = resolve(name);
    std::lock_guard lock(state().mutex);
    bool isLater = false;
    for (const std::string& folder : state().folders) {
        std::string path = folder + key;
        // Only folders behind the one with the damaged copy count. With folders A/, B/ and C/ and
        // a damaged B/x, just C/x is tried. When the damaged copy is in none of them, `isLater`
        // stays false.
        if (isLater && path != damaged && isFile(path)) {
            logLine("%s can't be read; another copy is taken", name);
            state().found[key] = path;
            return true;
        }
        isLater |= path == damaged;
    }
    return false;
}

bool Files::exists(std::string_view name) { return !resolve(name).empty(); }

std::string Files::read(std::string_view name) { return HeldFile(name).read(); }

std::optional<std::string> Files::tryToRead(std::string_view path) {
    constexpr int tries = 5;
    // Five tries with 20 ms between them, so at most 80 ms of waiting. A missing file is an answer
    // and ends this at once.
    for (int attempt = 0; attempt < tries; ++attempt) {
        if (attempt > 0) std::this_thread::sleep_for(std::chrono::milliseconds(20));
        const OpenFile file(std::string(path), O_RDONLY);
        if (!file && errno == ENOENT) return "";
        struct stat info;
        if (!file || fstat(file, &info) != 0) continue;
        if (auto content = readPart(file, 0, info.st_size)) return content;
    }
    return std::nullopt;
}

Files::HeldFile::HeldFile(std::string_view name) {
    const std::string path = resolve(name);
    if (path.empty()) return;
    auto file = std::make_shared<OpenFile>(path, O_RDONLY);
    struct stat info;
    if (!*file || fstat(*file, &info) != 0) return;
    // An open descriptor keeps leading to the old file after a rename puts another in its place.
    // `file_` and `size_` must be set before `read` is called below.
    file_ = std::move(file);
    size_ = info.st_size;
    // A phone may allow a program no more than 1,024, connections included.
    constexpr int mostOpen = 256;
    // The count includes this file, so the 257th is read into memory and its descriptor closed.
    if (OpenFile::count() <= mostOpen) return;
    content_ = std::make_shared<const std::string>(read());
    file_ = nullptr;
}

std::string Files::HeldFile::read(size_t start, size_t length) const {
    // `substr` throws if the start lies beyond the end, hence the limit.
    if (content_) return content_->substr(std::min(start, content_->size()), length);
    // Also catches a missing file: its size is 0, so `file_` is never used while null. With a size
    // of 10, a start of 8 and a length of 5, two bytes are read.
    if (start >= size_) return "";
    return readPart(*file_, start, std::min(length, size_ - start)).value_or("");
}

void Files::addSearchFolder(std::string_view folder, bool first) {
    std::lock_guard lock(state().mutex);
    auto& folders = state().folders;
    std::string added = withSlash(folder);
    // A folder that is already there moves to its new place and is not searched twice.
    std::erase(folders, added);
    folders.insert(first ? folders.begin() : folders.end(), added);
    state().found.clear();
}

std::vector<std::string> Files::searchFolders() {
    std::lock_guard lock(state().mutex);
    return state().folders;
}

void Files::setSearchFolders(std::vector<std::string> folders) {
    for (std::string& folder : folders) folder = withSlash(folder);
    std::lock_guard lock(state().mutex);
    state().folders = std::move(folders);
    state().archives.clear();
    state().found.clear();
}

bool Files::addSearchArchive(std::string_view archive) {
    // Opened before the mutex is taken, so other look-ups needn't wait for it. `zip_discard`
    // closes it without writing anything.
    Archive opened(zip_open(std::string(archive).c_str(), ZIP_RDONLY, nullptr), &zip_discard);
    if (!opened) return false;
    std::lock_guard lock(state().mutex);
    state().archives.push_back(std::move(opened));
    state().found.clear();
    return true;
}

void Files::forgetLookups() {
    std::lock_guard lock(state().mutex);
    state().found.clear();
}

std::string Files::withSlash(std::string_view folder) {
    // An empty name means the current folder and becomes "./".
    std::string result(folder.empty() ? "." : folder);
    if (result.back() != '/') result += '/';
    return result;
}

std::string Files::writableFolder() {
    std::lock_guard lock(state().mutex);
    return state().writableFolder;
}

void Files::setWritableFolder(std::string_view folder) {
    createFolder(folder);
    std::lock_guard lock(state().mutex);
    state().writableFolder = withSlash(folder);
    state().found.clear();
}

bool Files::write(std::string_view path, std::string_view content) {
    bool written = replaceFile(std::string(path), content);
    // Only after success; otherwise the old file is still in place and its look-ups remain right.
    if (written) forgetLookupsOf(path);
    return written;
}

bool Files::remove(std::string_view path) {
    bool removed = unlink(std::string(path).c_str()) == 0;
    if (removed) forgetLookupsOf(path);
    return removed;
}

bool Files::folderExists(std::string_view path) {
    struct stat info;
    return stat(std::string(path).c_str(), &info) == 0 && S_ISDIR(info.st_mode);
}

bool Files::createFolder(std::string_view path) {
    std::string folder = withoutSlash(path);
    if (folder.empty() || folderExists(folder)) return !folder.empty();
    size_t slash = folder.rfind('/');
    // Goes up until a folder exists, then creates them on the way back: for "a/b/c" first "a",
    // then "a/b". A slash at position 0 is the root, which needs no creating.
    if (slash != std::string::npos && slash > 0 && !createFolder(folder.substr(0, slash))) return false;
    // Another thread may have created it since the check above, which is just as good.
    return mkdir(folder.c_str(), 0700) == 0 || folderExists(folder);
}

int64_t Files::freeSpace(std::string_view path) {
    struct statvfs info;
    if (statvfs(std::string(path).c_str(), &info) != 0) return 0;
    // Blocks open to ordinary users times the size of one: 1,000 blocks of 4,096 bytes are
    // 4,096,000 bytes.
    return static_cast<int64_t>(info.f_bavail) * static_cast<int64_t>(info.f_frsize);
}

int64_t Files::folderSize(std::string_view path) {
    int64_t sum = 0;
    std::error_code error;
    // With an error code nothing is thrown here: a missing folder, or an error on the way, makes
    // the iterator equal to `end`.
    for (std::filesystem::recursive_directory_iterator entry(path, error), end; entry != end; entry.increment(error))
        if (entry->is_regular_file(error)) sum += static_cast<int64_t>(entry->file_size(error));
    return sum;
}
