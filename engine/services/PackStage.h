#pragma once

#include <atomic>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>

/// The folder beside a target folder in which a resource pack is made ready. It belongs to one worker at a time.
///
/// The archive lies in another folder there. It survives whatever interrupts its download or its unpacking, so that the
/// next try goes on with it.
///
/// Nothing in the target changes before the whole pack lies here, unpacked and safe on the disk. From then on a note
/// says so, and the move into the target can be completed however often it is interrupted.
class PackStage {
public:
    enum class Result : uint8_t { Done, BadArchive, CantWrite, Stopped };
    struct Note {
        std::string archive;
        std::string version;
        bool operator==(const Note&) const = default;
    };

    explicit PackStage(std::string_view target);

    /// Empties it and makes the folders, and removes the archive unless it is this pack's. False when they can't be
    /// written.
    bool prepare(const Note& pack);
    /// Removes it with all that lies in it.
    bool clear();
    /// Where the download goes.
    std::string archive() const { return archiveFolder_ + "archive.zip"; }
    /// How much of it has come so far.
    int64_t archiveSize() const;
    bool removeArchive();

    /// Refuses the whole archive when an entry would lie outside the folder, is a link, or all are too large together,
    /// also for the size of the archive. Writes nothing when `neededSpace` is more than `freeSpace`.
    Result unpack(uint64_t largestContent, const std::atomic<bool>& stop);
    /// On the disk, before the archive was there.
    int64_t freeSpace = std::numeric_limits<int64_t>::max();
    /// Of the archive and all that it names; 0 until `unpack` has read that.
    int64_t neededSpace() const { return neededSpace_; }
    /// Promises the move.
    bool promise(const Note& note);
    /// What was promised and not completed.
    std::optional<Note> promised() const;
    /// Moves file by file over whatever is in the way, then removes the stage and the archive.
    bool moveToTarget();

private:
    const std::string target_;
    const std::string folder_;
    const std::string archiveFolder_;
    int64_t neededSpace_ = 0;
};
