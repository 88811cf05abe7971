/*
 * Runs each installation as a chain of callbacks: fetch the version text, compare it with the
 * noted ones, prepare the stage on a worker, download into the stage's archive, then unpack and
 * move on a worker. The chain's state sits in a `Job` that the workers share, so it outlives an
 * installer destroyed meanwhile. `succeed()` and `fail()` end the chain and let go of the job
 * before they call the game. A mutex keeps workers and `recover()` from working on a stage at the
 * same time.
 */
#include "engine/services/PackInstaller.h"

#include "engine/base/Background.h"
#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"
#include "engine/services/Http.h"
#include "engine/services/PackStage.h"
#include "engine/services/Settings.h"

#include <mutex>

namespace {

/// Versions by archive address, in one setting each. A pack whose files have been moved while nobody was there to hear
/// of it is not installed yet: the game has noted nothing, and asks for it again.
constexpr const char* installedPacks = "installedPacks";
constexpr const char* movedPacks = "movedPacks";

// In bytes; a longer answer breaks off with status 0 and so ends as `Error::Network`.
constexpr size_t longestVersion = 1000;

std::string versionIn(const char* setting, const std::string& archive) {
    return readJson(Settings::getText(setting, "{}"))[archive].toText();
}

// Rewrites the whole setting with one entry changed, so other archives keep theirs. Flushing is
// left to the callers.
void noteVersion(const char* setting, const std::string& archive, const std::string& version) {
    Value versions = readJson(Settings::getText(setting, "{}"));
    versions.set(archive, version);
    Settings::set(setting, writeJson(versions));
}

// "12\r\n" becomes "12": start 0, last 1, so 1 - 0 + 1 = 2 characters. Nothing but blanks gives
// "".
std::string trimmed(const std::string& text) {
    constexpr const char* blanks = " \t\r\n";
    size_t start = text.find_first_not_of(blanks);
    if (start == std::string::npos) return "";
    return text.substr(start, text.find_last_not_of(blanks) - start + 1);
}

/// A pack that was given up may still be unpacking when the next one starts.
std::mutex stageMutex;

}  // namespace

/// What the workers see.
struct PackInstaller::Job {
    Pack pack;
    std::string version;
    uint64_t largestContent;
    int64_t freeSpace;
    int64_t neededSpace = 0;
    // Atomic because the engine thread may set it while a worker runs; the other fields are handed
    // over between steps.
    std::atomic<bool> stopped = false;
    bool hadBegun = false;

    using Result = PackStage::Result;

    bool prepare() {
        std::lock_guard lock(stageMutex);
        PackStage stage(pack.folder);
        if (stopped || !stage.prepare({pack.archive, version})) return false;
        // Measured before the download writes anything, so bytes found here are left from an
        // earlier try.
        hadBegun = stage.archiveSize() > 0;
        return true;
    }

    Result unpackAndMove() {
        std::lock_guard lock(stageMutex);
        // Looked at only under the lock, for the wait may have been long.
        if (stopped) return Result::Stopped;
        PackStage stage(pack.folder);
        stage.freeSpace = freeSpace;
        Result result = stage.unpack(largestContent, stopped);
        neededSpace = stage.neededSpace();
        if (result != Result::Done) {
            stage.clear();
            // A pack that was given up keeps its archive, so the download needn't be repeated.
            if (result != Result::Stopped) stage.removeArchive();
            return result;
        }
        // The promise comes before the first file moves: from it `recover()` knows that a move was
        // broken off, and of which version.
        return stage.promise({pack.archive, version}) && stage.moveToTarget() ? Result::Done : Result::CantWrite;
    }
};

RefPtr<PackInstaller> PackInstaller::create() { return make<PackInstaller>(); }
PackInstaller::PackInstaller() = default;
PackInstaller::~PackInstaller() = default;

void PackInstaller::aboutToBeDestroyed() {
    if (job_) job_->stopped = true;
    if (request_) request_->cancel();
}

void PackInstaller::install(const Pack& pack) {
    if (!expect(!isBusy(), "a pack is being installed already")) return;
    job_ = std::make_shared<Job>();
    job_->pack = pack;
    job_->largestContent = largestContent;
    job_->freeSpace = freeSpace;
    neededSpace_ = 0;

    // `pack.version` is an address; the text found there becomes `job_->version`.
    request_ = HttpRequest::create(HttpRequest::Method::Get, pack.version);
    request_->connectSeconds = connectSeconds;
    request_->largestBody = longestVersion;
    request_->onResponse = {this, &PackInstaller::compareVersions};
    request_->send();
}

void PackInstaller::compareVersions(const HttpResponse& response) {
    job_->version = trimmed(response.body);
    if (!response.ok() || job_->version.empty()) return fail(Error::Network);

    // Refers into `job_`, so it is gone after `fail()` or `succeed()`.
    const Pack& pack = job_->pack;
    // Without the folder the notes count for nothing, and the pack is fetched again.
    if (Files::folderExists(pack.folder)) {
        if (versionIn(installedPacks, pack.archive) == job_->version) return fail(Error::NoNewVersion);
        if (versionIn(movedPacks, pack.archive) == job_->version) return succeed();
    }
    Background::run([job = job_] { return job->prepare(); },
                    Callback<void(bool)>(this, [this](bool ready) { ready ? download() : fail(Error::File); }));
}

void PackInstaller::download() {
    request_ = HttpRequest::create(HttpRequest::Method::Get, job_->pack.archive);
    request_->connectSeconds = connectSeconds;
    request_->totalSeconds = 0;
    request_->silentSeconds = silentSeconds;
    request_->largestBody = largestArchive;
    request_->file = PackStage(job_->pack.folder).archive();
    request_->onProgress = {this, [this](int64_t received, int64_t total) {
                                // `received` includes bytes from earlier tries: with 50 of 200
                                // already there, progress starts at 25.
                                int percent = total > 0 ? static_cast<int>(received * 100 / total) : 0;
                                if (std::exchange(percent_, percent) != percent) onProgress(percent);
                            }};
    request_->onResponse = {this, &PackInstaller::unpack};
    // No real percentage, so that even a first 0 is reported.
    percent_ = -1;
    request_->send();
}

void PackInstaller::unpack(const HttpResponse& response) {
    // Comes first, since a failed disk also leaves the status at 0 and would pass for a network
    // error.
    if (response.diskFailed) return fail(Error::File);
    if (!response.ok()) return fail(Error::Network);

    Callback<void(PackStage::Result)> unpacked(this, [this](PackStage::Result result) {
        if (result == PackStage::Result::Done) return succeed();
        neededSpace_ = job_->neededSpace;
        if (result == PackStage::Result::CantWrite) return fail(Error::File);
        // Its parts may not fit together, for the server may have changed it meanwhile: the next try brings it whole.
        // But only once, or a damaged pack would come for ever on a line that breaks each time.
        const bool beginsAnew = job_->hadBegun && !std::exchange(hasBegunAnew_, true);
        // A resumed archive that fails gives `Network` once, then `Unpacking`; one that came in a
        // single go gives `Unpacking` at once.
        fail(beginsAnew ? Error::Network : Error::Unpacking);
    });
    // The second callback isn't bound to the installer, so a finished move is noted even when that
    // is gone.
    Background::run([job = job_] { return job->unpackAndMove(); },
                    [job = job_, unpacked](PackStage::Result result) {
                        if (result == PackStage::Result::Done) {
                            Files::forgetLookups();
                            noteVersion(movedPacks, job->pack.archive, job->version);
                        }
                        unpacked(result);
                    });
}

void PackInstaller::succeed() {
    auto job = std::exchange(job_, nullptr);
    request_ = nullptr;
    noteVersion(installedPacks, job->pack.archive, job->version);
    noteVersion(movedPacks, job->pack.archive, "");
    onSuccess();
    // Only after `onSuccess`, so that the game's own notes are written along with the version.
    Settings::flush();
}

void PackInstaller::fail(Error error) {
    job_ = nullptr;
    request_ = nullptr;
    onError(error);
}

int64_t PackInstaller::downloadedBytes(std::string_view folder) { return PackStage(folder).archiveSize(); }

void PackInstaller::forgetDownload(std::string_view folder) { PackStage(folder).removeArchive(); }

// Both must go, or a version noted as moved would still count as success without a download.
void PackInstaller::forgetVersions() {
    Settings::remove(installedPacks);
    Settings::remove(movedPacks);
    Settings::flush();
}

bool PackInstaller::recover(std::string_view folder) {
    std::lock_guard lock(stageMutex);
    PackStage stage(folder);
    auto note = stage.promised();
    if (!note) {
        stage.clear();
        return true;
    }
    if (!stage.moveToTarget()) return false;
    Files::forgetLookups();
    // Noted as moved, not installed: the next `install()` of this version then skips the download
    // but still calls `onSuccess`.
    noteVersion(movedPacks, note->archive, note->version);
    Settings::flush();
    return true;
}
