#pragma once

#include "engine/base/Callback.h"

#include <limits>
#include <memory>
#include <string>
#include <string_view>

class HttpRequest;
struct HttpResponse;

/// Brings a resource pack up to date: compares versions, downloads the archive, unpacks it beside the target folder and
/// moves the files over what is there. Packs add up in one folder; nothing is ever emptied. A download that has broken
/// off goes on where it was when the same pack is installed next, also after a restart. An interrupted move is
/// completed at the next start, and a version counts as installed only after the last file is in place.
class PackInstaller : public Ref {
public:
    enum class Error : int { File = 0, Network = 1, NoNewVersion = 2, Unpacking = 3 };

    struct Pack {
        std::string archive;  // address of the zip file
        std::string version;  // address of its version text
        std::string folder;   // where its files go
    };

    static RefPtr<PackInstaller> create();
    PackInstaller();
    ~PackInstaller() override;

    /// One pack at a time; the next may be started from inside `onSuccess`.
    void install(const Pack& pack);
    bool isBusy() const { return job_ != nullptr; }

    /// Of the download.
    Callback<void(int percent)> onProgress;
    /// What the game notes in its settings here reaches the disk together with the installed version, or not at all.
    Callback<void()> onSuccess;
    Callback<void(Error)> onError;

    float connectSeconds = 20;
    /// A download ends when nothing has come for so long.
    float silentSeconds = 30;
    uint64_t largestArchive = 1ull << 30;
    uint64_t largestContent = 4ull << 30;
    /// On the disk, as if nothing of the pack had come yet. One that needs more is not unpacked.
    int64_t freeSpace = std::numeric_limits<int64_t>::max();
    /// After `Error::File`: what the pack takes on the disk while it is unpacked; 0 when it didn't come so far.
    int64_t neededSpace() const { return neededSpace_; }

    /// What has come so far of a pack for this folder, in bytes.
    static int64_t downloadedBytes(std::string_view folder);
    /// Removes that, for when no pack is needed any more.
    static void forgetDownload(std::string_view folder);
    /// Forgets which versions are installed, for a full download.
    static void forgetVersions();
    /// Finishes a move that an earlier run left half done. Called once at the start, when the settings are open and
    /// before any file is read. False when it can't be finished; the pack will then be downloaded again.
    static bool recover(std::string_view folder);

protected:
    void aboutToBeDestroyed() override;

private:
    struct Job;

    void compareVersions(const HttpResponse& version);
    void download();
    void unpack(const HttpResponse& archive);
    void succeed();
    void fail(Error error);

    std::shared_ptr<Job> job_;
    RefPtr<HttpRequest> request_;
    int percent_ = -1;
    int64_t neededSpace_ = 0;
    bool hasBegunAnew_ = false;
};
