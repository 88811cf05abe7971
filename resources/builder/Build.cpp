/*
 * Runs the tasks through a cache and copies the results into the pack. buildTasks gives each task
 * to one of several threads, which finds its cache entry or builds it; when all have ended, the
 * entries' files are gathered into one BuildResult. That result holds only paths into the cache,
 * so writePack must run while the entries are still there. Both the cache and the pack get new
 * files under a name ending in ".new" first, and a rename puts them in place.
 */
#include "resources/builder/Build.h"

#include <openssl/evp.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <optional>
#include <thread>

namespace fs = std::filesystem;

// Each Place needs a row here: folderOf uses what it finds without checking.
static const std::pair<Place, std::string_view> placeFolders[] = {
    {Place::App, "app"}, {Place::Pack, "pack"}, {Place::Sound, "sound"}, {Place::Language, "language"}};

static std::string_view folderOf(Place place) {
    return std::ranges::find(placeFolders, place, &std::pair<Place, std::string_view>::first)->second;
}

static void writeWhole(const fs::path& path, std::string_view content) {
    fs::create_directories(path.parent_path());
    std::ofstream out(path, std::ios::binary);
    out.write(content.data(), static_cast<std::streamsize>(content.size()));
    if (!out.flush()) throw std::runtime_error(path.string() + " can't be written");
}

std::string digestOf(std::string_view content) {
    unsigned char hash[EVP_MAX_MD_SIZE];
    EVP_Digest(content.data(), content.size(), hash, nullptr, EVP_sha256(), nullptr);
    std::string text;
    // Half of the SHA-256 hash is enough: 16 bytes give 32 digits, high half first, so 0xAF
    // becomes "af".
    for (int i = 0; i < 16; ++i) {
        text += "0123456789abcdef"[hash[i] >> 4];
        text += "0123456789abcdef"[hash[i] & 15];
    }
    return text;
}

namespace {

/// A task's files in the cache: a folder named after everything that its result depends on. It appears there only when
/// it is complete.
class CacheEntry : public Output {
public:
    CacheEntry(const Task& task, const std::string& builder, const BuildOptions& options) {
        std::string all = builder + '\n' + task.name + '\n' + task.ingredients;
        // Sources count by content, not by time, so a file that was saved without a change doesn't
        // build its task again.
        for (const std::string& source : task.sources) all += '\n' + source + '\n' + digestOf(readSource(source));
        folder_ = fs::path(options.cache) / digestOf(all);
        unfinished_ = folder_.string() + ".new";
    }

    /// Entries that no build has used for a week are thrown away.
    bool use() {
        std::error_code missing;
        // Setting the time fails when the folder doesn't exist, so this one call both looks for
        // the entry and marks it as used.
        fs::last_write_time(folder_, fs::file_time_type::clock::now(), missing);
        return !missing;
    }

    void write(Place place, std::string_view file, std::string_view content) override {
        fs::path path = unfinished_ / folderOf(place) / file;
        // This finds a name used twice within a task; collect finds one shared by two tasks.
        if (fs::exists(path)) throw std::runtime_error(std::string(file) + " is written twice");
        writeWhole(path, content);
        // Kept beside the files so that collect needn't hash them again. "digests" is no place's
        // folder, so it isn't collected itself.
        writeWhole(unfinished_ / "digests" / folderOf(place) / file, digestOf(content));
    }

    void build(const Task& task) {
        // A build that was broken off may have left files here, which write would take for
        // duplicates.
        fs::remove_all(unfinished_);
        // A task that writes nothing still needs a folder to rename, or it would never count as
        // cached.
        fs::create_directories(unfinished_);
        task.build(*this);
        fs::remove_all(folder_);
        // Comes last: if the task throws, the entry doesn't appear and the next build tries again.
        fs::rename(unfinished_, folder_);
    }

    void collect(const std::string& task, BuildResult& result) const {
        for (auto [place, folder] : placeFolders) {
            fs::path root = folder_ / folder;
            if (!fs::is_directory(root)) continue;
            for (const fs::directory_entry& entry : fs::recursive_directory_iterator(root)) {
                if (!entry.is_regular_file()) continue;
                std::string name = entry.path().lexically_relative(root).generic_string();
                BuiltFile file{entry.path().string(), readFile(folder_ / "digests" / folder / name)};
                // emplace keeps the file that came first and reports the later one.
                if (!result.files[place].emplace(name, file).second)
                    result.errors.push_back(task + ": " + name + " comes from another task as well");
            }
        }
    }

private:
    fs::path folder_;
    fs::path unfinished_;
};

void forgetOldEntries(const std::string& cache) {
    using namespace std::chrono_literals;
    for (const fs::directory_entry& entry : fs::directory_iterator(cache)) {
        std::error_code ignored;
        // Entries used by this build have just had their time renewed. Unfinished folders left by
        // broken builds grow old here like the others.
        if (entry.last_write_time(ignored) < fs::file_time_type::clock::now() - 24h * 7)
            fs::remove_all(entry.path(), ignored);
    }
}

}  // namespace

BuildResult buildTasks(const std::vector<Task>& tasks, const BuildOptions& options) {
    fs::create_directories(options.cache);
    // The running program's own digest is part of each entry's name, so a new builder finds none
    // of the old entries.
    static const std::string builder = digestOf(readFile("/proc/self/exe"));

    BuildResult result;
    std::vector<std::optional<CacheEntry>> entries(tasks.size());
    std::atomic<size_t> next = 0;
    std::mutex mutex;
    auto work = [&] {
        // The atomic counter gives out each index once; a thread ends when it draws one past the
        // last task.
        for (size_t i; (i = next++) < tasks.size();) {
            const Task& task = tasks[i];
            try {
                CacheEntry entry(task, builder, options);
                bool isCached = entry.use();
                if (!isCached) entry.build(task);
                // Building goes on without the lock, which guards only the shared counts, entries
                // and errors.
                std::lock_guard lock(mutex);
                ++(isCached ? result.cached : result.built);
                entries[i] = entry;
            } catch (const SourceError& error) {
                // This handler must stand before the general one, as SourceError is a
                // std::exception too. Its text already names file and line, so the task's name is
                // left out.
                std::lock_guard lock(mutex);
                result.errors.emplace_back(error.what());
            } catch (const std::exception& error) {
                std::lock_guard lock(mutex);
                result.errors.push_back(task.name + ": " + error.what());
            }
        }
    };
    {
        // The threads join at the end of this block, so nothing below runs beside them.
        // hardware_concurrency may return 0, hence at least one.
        std::vector<std::jthread> workers;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) workers.emplace_back(work);
    }

    // Going by the order of the tasks, not by which ended first, makes the result the same each
    // time. Failed tasks have no entry.
    for (size_t i = 0; i < tasks.size(); ++i)
        if (entries[i]) entries[i]->collect(tasks[i].name, result);
    std::ranges::sort(result.errors);
    forgetOldEntries(options.cache);
    return result;
}

/// Copies a file with its time, by which the next build knows it again. A game that is running finds the old one until
/// the new one is whole.
static void bring(const BuiltFile& file, const fs::path& to) {
    std::error_code missing;
    if (fs::file_size(to, missing) == fs::file_size(file.path) && !missing &&
        fs::last_write_time(to) == fs::last_write_time(file.path))
        return;
    fs::create_directories(to.parent_path());
    fs::path fresh = to;
    fresh += ".new";
    fs::copy_file(file.path, fresh, fs::copy_options::overwrite_existing);
    // The copy gets its time before the rename; otherwise the next build would see a different
    // time and copy it again.
    fs::last_write_time(fresh, fs::last_write_time(file.path));
    fs::rename(fresh, to);
}

static void removeOthers(const fs::path& folder, const BuiltFiles& files) {
    // Gathered first, because removing files while the iterator walks the folder could disturb it.
    std::vector<fs::path> others;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file() && !files.contains(entry.path().lexically_relative(folder).generic_string()))
            others.push_back(entry.path());
    }
    for (const fs::path& other : others) fs::remove(other);
}

// Doesn't look at result.errors: the files of a failed task are absent from the result and are
// therefore removed from the pack.
void writePack(const BuildResult& result, const BuildOptions& options) {
    // Both folders are named in advance, so that one without any files is still made and emptied.
    std::map<std::string, BuiltFiles> folders = {{"app", {}}, {"packs", {}}};
    // insert keeps a name that is already there, so among places that share "packs" the one
    // earlier in Place wins.
    for (const auto& [place, files] : result.files)
        folders[place == Place::App ? "app" : "packs"].insert(files.begin(), files.end());
    for (const auto& [folder, files] : folders) {
        fs::path root = fs::path(options.pack) / folder;
        fs::create_directories(root);
        for (const auto& [name, file] : files) bring(file, root / name);
        removeOthers(root, files);
    }
}
