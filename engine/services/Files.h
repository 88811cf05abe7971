#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// The game's files: packaged ones, downloaded ones, and its own. Names are looked up in the search folders in order,
/// so a downloaded file wins over a packaged one. Absolute paths are taken as they are.
namespace Files {

/// The full path, or "" when no folder has it. Looked up afresh whenever a folder or file was added.
std::string resolve(std::string_view name);
bool exists(std::string_view name);
/// A whole file; empty when missing.
std::string read(std::string_view name);
/// The file at a path, where a failure must not pass for an empty one: none when it is there and can't be read, even
/// after some more tries. "" when missing.
std::optional<std::string> tryToRead(std::string_view path);

/// A file as it is now, to be read later and by any thread: it stays the same when a download or `write` puts another
/// in its place. Empty when missing.
class HeldFile {
public:
    explicit HeldFile(std::string_view name);
    size_t size() const { return size_; }
    /// "" when it can't be read.
    std::string read() const { return read(0, size_); }
    std::string read(size_t start, size_t length) const;

private:
    std::shared_ptr<const class OpenFile> file_;
    std::shared_ptr<const std::string> content_;  // in its place when too many files are open
    size_t size_ = 0;
};

/// For a file that turns out to be damaged: its name leads to the copy in a later search folder, until look-ups are
/// forgotten. False, and nothing changes, when there is none.
bool fallBack(std::string_view name);

void addSearchFolder(std::string_view folder, bool first = false);
std::vector<std::string> searchFolders();
/// Only these, and no archives.
void setSearchFolders(std::vector<std::string> folders);
/// A zip file with more of them, searched after all folders. What is found there moves into the game's own folder.
/// False when there is no such archive.
bool addSearchArchive(std::string_view archive);
/// Call after files were written or moved by other means than these functions.
void forgetLookups();

/// The name of a folder, here or on a server, as names of what lies in it follow it.
std::string withSlash(std::string_view folder);

/// The game's own folder, with a slash at its end; always searched last.
std::string writableFolder();
void setWritableFolder(std::string_view folder);

/// All or nothing: a reader sees the old file or the new one. False when it can't be written.
bool write(std::string_view path, std::string_view content);
bool remove(std::string_view path);
bool folderExists(std::string_view path);
/// With all folders above it, for this user only.
bool createFolder(std::string_view path);
/// In bytes.
int64_t freeSpace(std::string_view path);
/// Of all files in a folder and below, in bytes; 0 when it is missing.
int64_t folderSize(std::string_view path);

}  // namespace Files
