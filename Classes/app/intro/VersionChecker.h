#pragma once

#include "Classes/app/intro/ContentLists.h"
#include "engine/base/Callback.h"
#include "engine/services/PackInstaller.h"

#include <deque>

struct HttpResponse;

/// Keeps the resource packs on this device up to date. A pass reads the content server's lists, installs what is
/// missing and is followed by another one, until nothing is newer there than here; then the intro goes on. Everything
/// else ends in a message: maintenance, a game that is too old, no connection, no space.
class VersionChecker : public Ref {
public:
    static VersionChecker* getShared();
    /// Gives up what is under way.
    static void destroyInstance();

    /// Starts a pass.
    void get_cdn_info();
    /// After the tables were loaded: lets the next pass bring all packs again if one of these is damaged. False when
    /// there is no need or no space, and when that has been tried: the content server itself may offer a damaged one.
    static bool forgetDamagedPacks();

    /// Where the packs go.
    static std::string savePath();
    /// Says that the game is too old. Its OK leads to the store and ends the game.
    static void showUpdateAlert();

private:
    template <class>
    friend class Singleton;
    VersionChecker();
    ~VersionChecker() override;

    // ---- The lists, in the order in which they are read
    using Reader = void (VersionChecker::*)(const Value& file);
    void request(const std::string& path, Reader reader);
    void versionResponCallback(const HttpResponse& response, Reader reader);

    void readCheckFile(const Value& file);
    void readWhiteList(const Value& file);
    void setDownLoadVersionList(const Value& checkFile);
    void changeServer(const VersionList& list) const;
    void forgetOldPacks(const VersionList& list) const;
    void queueVersions(const VersionList& list);
    /// Asks for the next list that is needed to know all downloads, and starts them then.
    void getDownLoadFileList();
    void readFileList(const Value& file);
    void readLocalFile(const Value& file);
    /// False, with a message, when the disk is too full for the packs that are still to come.
    bool checkSpace() const;
    /// Nothing is missing any more.
    void endPass();

    /// Editions that are being tested have lists of their own.
    bool usesQaLists() const;
    const char* listName() const { return usesQaLists() ? "list_qa.json" : "list.json"; }
    const char* languageFolder() const { return usesQaLists() ? "LOCAL_QA" : "LOCAL"; }

    // ---- The packs, one after the other
    struct Pack {
        PackNumber number = {};
        std::string language = {};  // the code of its pack instead
        int64_t kilobytes = 0;
    };
    int64_t kilobytesToCome() const;
    void downLoadResource();
    void askForDownload();
    PackInstaller::Pack addressesOf(const Pack& pack) const;
    std::string fullName(const PackNumber& pack) const;
    void onProgress(int percent);
    void onSuccess();
    void onError(PackInstaller::Error error);

    // ---- Messages
    /// Its OK ends the game.
    static void giveUp(std::string_view message);
    static void showError();

    const std::string server_;      // the address that all paths follow
    const bool bringsNoResources_;  // the app itself, so it needs a language's pack too
    const RefPtr<PackInstaller> installer_;

    // What the present pass has found.
    bool isQa_ = false;
    std::string maintenance_;   // what to tell players while it lasts
    bool isAppTooOld_ = false;  // but the packs still suit it
    int languageVersion_ = 0;
    bool isLanguageListed_ = false;
    std::vector<PackNumber> soundPacks_;
    std::deque<ResourceVersion> versions_;  // whose packs aren't listed yet
    std::deque<Pack> downloads_;

    bool asked_ = false;  // whether the player wants to download it
    int downloadCount_ = 0;
    int downloadsBegun_ = 0;
};
