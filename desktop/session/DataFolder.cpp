/*
 * Gives one game a folder, the named one or a new one under the system's temporary folder, and
 * keeps an exclusive lock on a file in it until the destructor, which then removes a temporary
 * one.
 */
#include "desktop/session/DataFolder.h"

#include "engine/data/Format.h"
#include "engine/services/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

std::runtime_error unwritable(const std::string& folder) {
    return std::runtime_error(
        formatted("The data folder %s can't be written: %s. --data chooses another.", folder, std::strerror(errno)));
}

std::string temporaryFolder() {
    std::string pattern = fs::temp_directory_path() / "play-XXXXXX";
    if (!mkdtemp(pattern.data())) throw unwritable(pattern);
    return pattern;
}

}  // namespace

// The slash appended before `parent_path` makes "saves" and "saves/" come out alike: below /home
// both give /home/saves.
DataFolder::DataFolder(const std::string& path)
    : isTemporary_(path.empty()),
      path_(isTemporary_ ? temporaryFolder() : (fs::absolute(path) / "").parent_path().string()) {
    if (!Files::createFolder(path_ + "/server") || access(path_.c_str(), W_OK) != 0) throw unwritable(path_);
    lock_ = open((path_ + "/lock").c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
    if (lock_ < 0) throw unwritable(path_);
    // `LOCK_NB` makes a second game fail at once instead of waiting for the first to end.
    if (flock(lock_, LOCK_EX | LOCK_NB) == 0) return;
    close(lock_);
    throw std::runtime_error(formatted("Another game is using the data folder %s. --data chooses another.", path_));
}

DataFolder::~DataFolder() {
    close(lock_);
    std::error_code ignored;
    if (isTemporary_) fs::remove_all(path_, ignored);
}
