/*
 * Unpacks a downloaded resource archive into a folder beside the target and then moves the files
 * over, so that an interruption can be picked up again. The order is `prepare`, the download to
 * `archive()`, `unpack`, `promise` and `moveToTarget`; after a restart `promised` tells whether a
 * move is still to be completed. Two notes carry the state between runs: one lies beside the
 * archive and names its pack, the other is "ready" in the stage. `unpack` checks the archive's
 * whole directory first, and then a few threads share the entries through one atomic index.
 */
#include "engine/services/PackStage.h"

#include "engine/base/Background.h"
#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zip.h>

#include <algorithm>
#include <filesystem>
#include <memory>
#include <thread>
#include <unordered_map>
#include <vector>

namespace {

namespace fs = std::filesystem;

using Result = PackStage::Result;
using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;

struct Entry {
    std::string path;
    uint64_t index = 0;
    uint64_t size = 0;
};

/// Everything below the folder is on the disk when this answers true.
bool keepOnDisk(const std::string& folder) {
    int file = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    bool kept = file >= 0 && syncfs(file) == 0;
    if (file >= 0) close(file);
    return kept;
}

bool writeNote(const std::string& file, const PackStage::Note& note) {
    return Files::write(file, writeJson(Value::map({{"archive", note.archive}, {"version", note.version}})));
}

std::optional<PackStage::Note> readNote(const std::string& file) {
    if (!Files::exists(file)) return std::nullopt;
    Value text = readJson(Files::read(file), "the note of a pack");
    return PackStage::Note{text["archive"].toText(), text["version"].toText()};
}

Archive openArchive(const std::string& path) {
    return Archive(zip_open(path.c_str(), ZIP_RDONLY, nullptr), &zip_discard);
}

// Looks at the parts between slashes one by one, so only a part that is exactly ".." is refused:
// "a/../b" fails at its second part, while "a/..b" passes. A slash at the end leaves an empty last
// part, which is allowed.
bool staysInside(std::string_view path) {
    if (path.empty() || path.front() == '/') return false;
    for (size_t start = 0; start <= path.size();) {
        size_t end = std::min(path.find('/', start), path.size());
        if (path.substr(start, end - start) == "..") return false;
        start = end + 1;
    }
    return true;
}

/// A link, a device or a pipe.
bool isSpecial(zip_t* archive, uint64_t index) {
    uint8_t system = 0;
    uint32_t attributes = 0;
    zip_file_get_external_attributes(archive, index, 0, &system, &attributes);
    if (system != ZIP_OPSYS_UNIX && system != ZIP_OPSYS_OS_X) return false;
    // The upper 16 bits hold the Unix mode: 0xA1FF0000 gives 0xA1FF, whose type bits 0xA000 mean a
    // link. A type of 0 says nothing and passes.
    uint32_t type = (attributes >> 16) & S_IFMT;
    return type != 0 && type != S_IFREG && type != S_IFDIR;
}

/// The files of an archive; none when it is damaged or unsafe.
std::optional<std::vector<Entry>> readDirectory(zip_t* archive, uint64_t largestContent) {
    std::unordered_map<std::string, Entry> found;
    uint64_t total = 0;
    for (uint64_t index = 0, count = zip_get_num_entries(archive, 0); index < count; ++index) {
        zip_stat_t info;
        constexpr uint64_t needed = ZIP_STAT_NAME | ZIP_STAT_SIZE;
        // Names are taken byte by byte: many packers write UTF-8 without saying so.
        if (zip_stat_index(archive, index, ZIP_FL_ENC_RAW, &info) != 0 || (info.valid & needed) != needed) return {};
        std::string path = info.name;
        // The total never exceeds the limit, so the subtraction can't wrap. With a limit of 100
        // and 70 used, an entry of 31 is refused.
        if (!staysInside(path) || isSpecial(archive, index) || info.size > largestContent - total) {
            logLine("the pack holds an entry that is not allowed: %s", path);
            return {};
        }
        total += info.size;
        if (path.ends_with('/')) continue;
        // When a name occurs twice, the later entry wins and is unpacked once, though both sizes
        // count in the total.
        found[path] = {path, index, info.size};
    }
    std::vector<Entry> entries;
    for (auto& [path, entry] : found) entries.push_back(std::move(entry));
    // In the archive's order, which is the fastest to read.
    std::ranges::sort(entries, {}, &Entry::index);
    return entries;
}

/// Each file fills its last block, and may take another one for what the disk knows of it.
int64_t spaceOnDisk(const std::vector<Entry>& entries) {
    constexpr int64_t block = 4096;
    int64_t blocks = 0;
    // The division rounds down, and the 2 adds the last block and the extra one: 5000 bytes take 1
    // + 2 = 3 blocks, an empty file takes 2.
    for (const Entry& entry : entries) blocks += static_cast<int64_t>(entry.size) / block + 2;
    return blocks * block;
}

/// Unpacks the entries that other threads have not taken yet.
class Unpacker {
public:
    Unpacker(const std::string& archive, const std::string& folder, const std::vector<Entry>& entries,
             const std::atomic<bool>& stop)
        : archive_(archive), folder_(folder), entries_(entries), stop_(stop) {}

    Result run() {
        // The calling thread works too, hence one less: 8 cores give 3 helpers, and an unknown
        // number, reported as 0, gives none.
        std::vector<std::thread> helpers(std::clamp(std::thread::hardware_concurrency(), 1u, 4u) - 1);
        for (std::thread& helper : helpers) helper = std::thread([this] { work(); });
        work();
        for (std::thread& helper : helpers) helper.join();
        return result_;
    }

private:
    void work() {
        // Each thread opens the archive for itself, because libzip's handles can't be used by
        // several threads at once.
        Archive archive = openArchive(archive_);
        std::vector<char> buffer(256 << 10);
        for (size_t i; (i = next_++) < entries_.size();) {
            Result result = archive ? unpack(archive.get(), entries_[i], buffer) : Result::BadArchive;
            if (result == Result::Done) continue;
            // Moving the index to the end stops the other threads after the entry they are at.
            // When several fail, the last to store its result decides.
            result_ = result;
            next_ = entries_.size();
        }
    }

    Result unpack(zip_t* archive, const Entry& entry, std::vector<char>& buffer) {
        std::string path = folder_ + entry.path;
        if (!Files::createFolder(path.substr(0, path.rfind('/')))) return Result::CantWrite;
        std::unique_ptr<zip_file_t, decltype(&zip_fclose)> from(zip_fopen_index(archive, entry.index, 0), &zip_fclose);
        if (!from) return Result::BadArchive;
        int to = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
        if (to < 0) return Result::CantWrite;
        Result result = copy(from.get(), to, entry.size, buffer);
        // The file is closed whatever `copy` has answered, and a failing close counts, since some
        // write errors show up only then.
        return close(to) == 0 ? result : Result::CantWrite;
    }

    /// Reading to the very end also checks the sum over all bytes.
    Result copy(zip_file_t* from, int to, uint64_t expected, std::vector<char>& buffer) {
        while (true) {
            if (stop_ || Background::isEnding()) return Result::Stopped;
            int64_t count = zip_fread(from, buffer.data(), buffer.size());
            // What the directory still promises counts down: 600000 bytes may fall to 337856,
            // 75712 and 0, and then a read of 0 bytes means Done. Too many bytes or an early end
            // make the archive bad, so no entry outgrows the space reckoned for it.
            if (count < 0 || static_cast<uint64_t>(count) > expected) return Result::BadArchive;
            if (count == 0) return expected == 0 ? Result::Done : Result::BadArchive;
            expected -= count;
            if (write(to, buffer.data(), count) != count) return Result::CantWrite;
        }
    }

    const std::string& archive_;
    const std::string& folder_;
    const std::vector<Entry>& entries_;
    const std::atomic<bool>& stop_;
    std::atomic<size_t> next_ = 0;
    std::atomic<Result> result_ = Result::Done;
};

}  // namespace

// The last slash is cut off before the endings are added: "/data/pack" gives "/data/pack.new/" and
// "/data/pack.part/". `target_` must stay declared first, since the other two are built from it.
PackStage::PackStage(std::string_view target)
    : target_(Files::withSlash(target)),
      folder_(target_.substr(0, target_.size() - 1) + ".new/"),
      archiveFolder_(target_.substr(0, target_.size() - 1) + ".part/") {}

// Clearing also drops a promise that was not completed, so a promised move has to be finished
// before this is called.
bool PackStage::prepare(const Note& pack) {
    if (!clear() || !Files::createFolder(folder_ + "files") || !Files::createFolder(target_)) return false;
    const std::string note = archiveFolder_ + "pack";
    if (readNote(note) == pack) return true;
    // The old archive goes before the new note is written, so the note can't stand beside another
    // pack's archive.
    return removeArchive() && Files::createFolder(archiveFolder_) && writeNote(note, pack) &&
           keepOnDisk(archiveFolder_);
}

bool PackStage::clear() {
    // The note goes first: what is missing here counts as moved while it stands.
    Files::remove(folder_ + "ready");
    std::error_code error;
    fs::remove_all(folder_, error);
    return !error;
}

int64_t PackStage::archiveSize() const {
    std::error_code error;
    auto size = fs::file_size(archive(), error);
    return error ? 0 : static_cast<int64_t>(size);
}

bool PackStage::removeArchive() {
    std::error_code error;
    fs::remove_all(archiveFolder_, error);
    return !error;
}

PackStage::Result PackStage::unpack(uint64_t largestContent, const std::atomic<bool>& stop) {
    Archive opened = openArchive(archive());
    const int64_t packed = archiveSize();
    if (!opened || packed == 0) return Result::BadArchive;
    // Pictures and sounds hardly shrink, and texts to a twentieth.
    uint64_t likely = (16 << 20) + 100 * packed;
    auto entries = readDirectory(opened.get(), std::min(largestContent, likely));
    if (!entries) return Result::BadArchive;
    // Stored before the comparison, so that `neededSpace` can tell the amount when the unpacking
    // is refused. The archive is included because `freeSpace` dates from before it was there.
    neededSpace_ = packed + spaceOnDisk(*entries);
    if (neededSpace_ > freeSpace) return Result::CantWrite;
    // The unpacker keeps references to these temporary strings. They live until the end of the
    // statement, and `run` joins its threads before that.
    return Unpacker(archive(), folder_ + "files/", *entries, stop).run();
}

bool PackStage::promise(const Note& note) {
    // The files must reach the disk before the note does, or after a power failure it could vouch
    // for files that aren't there. The second call secures the note itself.
    return keepOnDisk(folder_) && writeNote(folder_ + "ready", note) && keepOnDisk(folder_);
}

std::optional<PackStage::Note> PackStage::promised() const { return readNote(folder_ + "ready"); }

bool PackStage::moveToTarget() {
    const std::string files = folder_ + "files/";
    std::error_code error;
    // Files that an interrupted move has already put in place are no longer here, so starting over
    // goes on with the rest.
    for (fs::recursive_directory_iterator entry(files, error), end; !error && entry != end; entry.increment(error)) {
        std::string path = target_ + entry->path().native().substr(files.size());
        bool isFolder = entry->is_directory(error);
        // A folder where a file belongs, or the other way round, would stop every later pack.
        if (std::error_code ignored; isFolder != Files::folderExists(path) && !error) fs::remove_all(path, ignored);
        if (isFolder ? Files::createFolder(path) : rename(entry->path().c_str(), path.c_str()) == 0) continue;
        logLine("can't put %s in its place", path);
        return false;
    }
    // The note stays until the moved files are on the disk, so that a failure here leaves the move
    // repeatable.
    if (error || !keepOnDisk(target_)) return false;
    removeArchive();
    clear();
    return true;
}
