/*
 * Brings the resource packs up to date in passes. Each pass asks for one list after another, and
 * versionResponCallback hands each answer to the reader named with its request, which keeps what
 * it learns and asks for the next. getDownLoadFileList is the hub: it works off versions_, then
 * the language list, then starts on the collected downloads_, which the installer takes one by
 * one. After the last pack a new pass begins, and one that finds nothing to fetch ends in endPass.
 * The settings record each installed pack, so that a broken pass goes on from there.
 */
#include "Classes/app/intro/VersionChecker.h"

#include "Classes/app/BackManager.h"
#include "Classes/app/intro/IntroScene.h"
#include "Classes/common/Singleton.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "device/ActivityCalls.h"
#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/services/Audio.h"
#include "engine/services/Files.h"
#include "engine/services/Http.h"
#include "engine/services/Platform.h"
#include "engine/services/Settings.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

namespace {

// get_cdn_info removes a former message by this name, and downLoadResource the present one.
constexpr const char* messageName = "cdnMessage";
constexpr float secondsBetweenPasses = 2;
/// What breaks a download off, such as a tunnel, isn't over when the next pass begins.
constexpr float secondsWithoutNetwork = 30;
constexpr int64_t megabyte = 1 << 20;

ResourceVersion appVersion() { return ResourceVersion::read(CWebClient::resourceVersion); }
ResourceVersion firstVersion() { return ResourceVersion::read(CWebClient::firstResourceVersion); }

/// Regions have content servers of their own. Where the settings name none, the usual one serves them too.
std::string contentServer() {
    Language language = CLocalizable::getInstance()->language();
    bool isOneForMost = CWebClient::getInstance()->contentServerType == ContentServerType::OneForMost;
    // Takes the server named by the setting, or the usual one, and puts a slash before the folder
    // where it is lacking.
    auto address = [](const char* setting, const char* folder) {
        std::string own = Deployment::text(setting);
        return Files::withSlash(own.empty() ? Deployment::text("contentServer") : own) + folder;
    };
    // English has its own server whatever the content server type is. For the other languages,
    // OneForMost leads to the second server.
    if (language == Language::English) return address("englishContentServer", "V1");
    if (language == Language::SimplifiedChinese)
        return isOneForMost ? address("secondContentServer", "km_down/QDLT_CHINA_CDN/V1")
                            : address("chineseContentServer", "V1");
    return isOneForMost ? address("secondContentServer", "km_down/PLQ_CDN/V1") : address("contentServer", "PLQ_CDN/V1");
}

// ---- What the settings remember

/// The last pack that was installed, if any.
std::optional<PackNumber> installedPack() {
    std::string name = Settings::getText("savedResourceVer");
    // The ending tells of sound and isn't part of the number: "1_0_4_2_ogg" is read as pack 2 of
    // version 1.0.4.
    if (name.ends_with("_ogg")) name.resize(name.size() - 4);
    // After forgetPacks the text is empty, which doesn't have four parts and so counts as nothing
    // installed.
    try {
        return PackNumber::read(name, '_');
    } catch (const BadContentList&) {
        return std::nullopt;
    }
}

/// The next pass brings them all.
void forgetPacks() {
    // The installer's own record must go together with the settings. While it stands, the
    // installer may report that there is no new version and bring nothing.
    Settings::set("savedResourceVer", "");
    Settings::set("downLanguage", 0);
    PackInstaller::forgetVersions();
}

/// Languages count from 1 there.
int wantedLanguage() { return Settings::getInt("languageType"); }
// 0 stands for no language on both sides. Without the first test, two zeros would pass for an
// installed language.
bool hasLanguage() { return wantedLanguage() != 0 && wantedLanguage() == Settings::getInt("downLanguage"); }

const char* languageCode() {
    constexpr const char* codes[] = {"EN", "KR", "JA", "CH", "SP", "PO", "IN", "DE", "FR"};
    int language = wantedLanguage();
    // 1 gives the first code. Numbers outside the table, 0 among them, fall back on it too.
    return language >= 1 && language <= std::ssize(codes) ? codes[language - 1] : codes[0];
}

std::string remainingTime(const CalendarTime& end) {
    // 7500 seconds are shown as 2 hours and 5 minutes, and parts of 0 are left out. With less than
    // a minute to go, or an end that has passed, neither part is positive and another text takes
    // their place.
    int64_t seconds = Clock::fromUtcTime(end) - Clock::secondsShown();
    int64_t hours = seconds / 3600;
    int64_t minutes = seconds % 3600 / 60;
    std::string remaining;
    if (hours > 0) remaining += formatted(localizable("CGameUtil_018"), hours) + ' ';
    if (minutes > 0) remaining += formatted(localizable("CGameUtil_020"), minutes) + ' ';
    return remaining.empty() ? localizable("kelMorPopViewLayer_262") : remaining + localizable("CGameUtil_023");
}

std::string maintenanceNotice(const CheckFile& check) {
    const char* usual = check.isRegular ? "kelMorPopViewLayer_290" : "kelMorPopViewLayer_261";
    // Reads the end without a test, so call this only for a maintenance that has one.
    return (check.notice.empty() ? localizable(usual) : check.notice) + '\n' + remainingTime(*check.end);
}

/// On the disk, in bytes. What has come of a pack that is still to come needs no more room.
int64_t freeSpace() { return getFreeSpace() * megabyte + PackInstaller::downloadedBytes(VersionChecker::savePath()); }

// ---- Messages

/// It may still be there after a broken download.
void removeFilm() {
    if (IntroScene* intro = IntroScene::running()) intro->removeDownloadAni();
}

void openStore() {
    constexpr MarketType otherStoreWithoutPage{5};
    MarketType store = CWebClient::getInstance()->marketType;
    // These stores have no page to open.
    if (store == MarketType::CcStore || store == otherStoreWithoutPage) return;
    if (store != MarketType::OneStore) {
        Platform::openAddress(Deployment::text("storeLink"));
        return;
    }
    // The web page is tried when the first address can't be opened.
    if (!Platform::openAddress(Deployment::text("secondStoreLink")))
        Platform::openAddress(Deployment::text("secondStoreWebLink"));
}

}  // namespace

VersionChecker* VersionChecker::getShared() { return Singleton<VersionChecker>::get(); }

void VersionChecker::destroyInstance() { Singleton<VersionChecker>::destroy(); }

// The server is chosen once, by the language and the server type at this moment. It changes only
// with a new instance, which is why a restart destroys the old one.
VersionChecker::VersionChecker()
    : server_(contentServer()), bringsNoResources_(getAppPackageType() == 0), installer_(PackInstaller::create()) {
    installer_->onProgress = {this, &VersionChecker::onProgress};
    installer_->onSuccess = {this, &VersionChecker::onSuccess};
    installer_->onError = {this, &VersionChecker::onError};
    // The settings may have come to a new phone without the packs, or somebody has cleaned up. Tables show that packs
    // are there, unless the app brings its own.
    const bool hasPackedTables = bringsNoResources_ && Files::exists("OBJDAT.DAT");
    if (!hasPackedTables && Files::folderSize(savePath()) == 0) forgetPacks();
}

VersionChecker::~VersionChecker() = default;

// IntroScene puts this same folder before the app's own files when it searches.
std::string VersionChecker::savePath() { return Files::writableFolder() + "tmpdir"; }

// ---- The lists

void VersionChecker::get_cdn_info() {
    // A new pass may ask about the download again, though downLoadResource doesn't while the film
    // is still shown from a broken one.
    asked_ = false;
    Node* scene = Director::runningScene();
    if (Node* former = scene->childByName(messageName)) former->removeFromParent();
    auto layer = Layer::create();
    scene->addChild(layer, 0, messageName);

    Node* box = drawPanel(layer, "ui_alrim_box.png", {}, {640, 67}, {Director::width / 2.0f, 0});
    box->setAnchor({0.5f, 1});
    box->setOpacity(192);
    // After a broken download the bar says so already, and in the same place.
    if (IntroScene* intro = IntroScene::running()) box->setVisible(!intro->isDownloadAniShown());
    _putStr(box, center, center, localizable("kelMorPopViewLayer_280"), Style::plain, 1);
    // The request waits for the box to rise and rest, 0.8 seconds in all. It hangs on the box's
    // actions, so the box is needed even where it is hidden.
    box->run(act::sequence({act::moveTo(0.3f, {box->position().x, 100}), act::wait(0.5f), act::call(this, [this] {
                                request("PLQ_CDN_CHECK.json", &VersionChecker::readCheckFile);
                            })}));
}

void VersionChecker::request(const std::string& path, Reader reader) {
    auto request = HttpRequest::create(HttpRequest::Method::Get, server_ + '/' + path);
    request->onResponse = {this,
                           [this, reader](const HttpResponse& response) { versionResponCallback(response, reader); }};
    if (IntroScene* intro = IntroScene::running(); intro && intro->isDownloadAniShown())
        request->retrySeconds = secondsWithoutNetwork;
    request->send();
}

void VersionChecker::versionResponCallback(const HttpResponse& response, Reader reader) {
    if (!response.ok()) {
        logLine("versionResponCallback response error !! == >%d", response.status);
        return showError();
    }
    // The readers run in here, so that a bad field ends in a message, even when the exception
    // comes from a method that the reader calls.
    try {
        (this->*reader)(readJson(response.body, response.request->address));
    } catch (const BadContentList& mistake) {
        logLine("%s: %s", response.request->address, mistake.what());
        showError();
    }
}

void VersionChecker::readCheckFile(const Value& file) {
    const CWebClient* client = CWebClient::getInstance();
    CheckFile check(file, client->appPackageType, client->marketType);
    // Must be known before the version list is read, because it decides which of the two server
    // entries counts.
    isQa_ = check.isQa;
    if (check.isMaintenance && check.end) {
        // Kept for readWhiteList, which shows it to devices that aren't on the list.
        maintenance_ = maintenanceNotice(check);
        return request("PLQ_CDN_WHITE_LIST.json", &VersionChecker::readWhiteList);
    }
    // Compared as texts: any difference asks for an update, not just an older version.
    if (!check.clientVersion.empty() && check.clientVersion != client->clientVersion) return showUpdateAlert();
    setDownLoadVersionList(file);
}

void VersionChecker::readWhiteList(const Value& file) {
    if (!isOnWhiteList(file, getUUID())) return giveUp(maintenance_);
    // The same file is fetched again but goes to another reader, past the maintenance and the test
    // of the client version. Otherwise a listed device would end up here over and over.
    request("PLQ_CDN_CHECK.json", &VersionChecker::setDownLoadVersionList);
}

void VersionChecker::setDownLoadVersionList(const Value& checkFile) {
    VersionList list(checkFile[isQa_ ? "server_qa" : "server_live"]);
    game().noticeAllowed = list.isNoticeShown;
    game().couponAllowed = list.hasCoupons;
    // Comes before any packs are forgotten: a bad server address throws here, and then the
    // settings stay as they were.
    changeServer(list);
    forgetOldPacks(list);

    // An app of an older series is stopped before it downloads anything. One of the same series
    // gets its packs first, and endPass asks for the update. With 2.1.0 as the oldest, app 1.9.9
    // stops here and app 2.0.5 in endPass.
    if (list.oldestApp && appVersion().series() < list.oldestApp->series()) return showUpdateAlert();
    isAppTooOld_ = list.oldestApp && appVersion() < *list.oldestApp;
    languageVersion_ = list.languageVersion;
    // Asked only after forgetOldPacks, which may just have declared the language pack outdated.
    isLanguageListed_ = hasLanguage();
    soundPacks_ = list.soundPacks;
    // A broken pass leaves packs in the queue, and they would be fetched twice.
    downloads_.clear();
    queueVersions(list);
    getDownLoadFileList();
}

void VersionChecker::changeServer(const VersionList& list) const {
    CWebClient* client = CWebClient::getInstance();
    // A tested edition takes the listed address only from a review server, and otherwise goes to
    // the test server. An edition that isn't tested takes it only when it is set to the live
    // server. LoginTest stays as it is in a tested edition.
    if (isQa_ ? list.isReviewServer && client->serverType != ServerType::LoginTest
              : client->serverType == ServerType::Live)
        client->SetIpAddres(list.gameServer());
    else if (isQa_ && client->serverType != ServerType::LoginTest)
        client->setServerURL(ServerType::Test);
}

void VersionChecker::forgetOldPacks(const VersionList& list) const {
    // A new language version makes only the language pack outdated. The other packs stay.
    if (Settings::getInt("localVer") != list.languageVersion) Settings::set("downLanguage", 0);
    std::string first = firstVersion().text();
    // A changed reset number or first version drops the packs of all versions. The new values are
    // saved along with that, so that it happens once for each change.
    if (Settings::getInt("initVer") != list.resetNumber || Settings::getText("firstResourceVersion") != first) {
        Settings::set("initVer", list.resetNumber);
        Settings::set("firstResourceVersion", first);
        Settings::set("savedResourceVer", "");
        PackInstaller::forgetVersions();
    }
    Settings::flush();
}

bool VersionChecker::forgetDamagedPacks() {
    constexpr const char* renewed = "renewedPacks";
    if (!tables().hasDamagedTable()) {
        // Sound tables clear the mark, so that packs damaged later can be fetched anew again.
        Settings::remove(renewed);
        return false;
    }
    // Whoever can still play is not locked out by packs that find no room: the new ones, and an archive beside them.
    if (tables().isPlayable() && freeSpace() < 2 * Files::folderSize(savePath())) return false;
    // Describes what is installed, for example "3 1_0_4_2 7". It must be put together before
    // forgetPacks empties the setting in its middle.
    std::string installed = formatted("%d %s %d", Settings::getInt("initVer"), Settings::getText("savedResourceVer"),
                                      Settings::getInt("localVer"));
    // The same packs have been fetched anew before and are damaged still. Without this stop,
    // doSetData and the download would follow each other for ever.
    if (Settings::getText(renewed) == installed) return false;
    Settings::set(renewed, installed);
    forgetPacks();
    return true;
}

void VersionChecker::queueVersions(const VersionList& list) {
    auto installed = installedPack();
    // Without an installed pack, the package type decides where to count from: the first version
    // for type 0, the app's own version for the others.
    ResourceVersion present = installed ? installed->version : bringsNoResources_ ? firstVersion() : appVersion();
    game().contentVersion = present.text();

    versions_.clear();
    // With 1.0.4 present and 1.0.6 the newest, a list of 1.0.3, 1.0.4, 1.0.5 and 1.0.7 leaves
    // 1.0.4 and 1.0.5, provided that the app is of series 1. Nothing is sorted, so packs are
    // installed in the order of the server's list.
    for (const ResourceVersion& version : list.versions) {
        // Of the present version, some packs may still be missing.
        if (version != present && (version < present || version > list.newest)) continue;
        // Whoever still has series 0 needs the first version as a base. It is put in once, ahead
        // of the others.
        if (present.series() == 0 && versions_.empty()) versions_.push_back(firstVersion());
        if (version.series() == appVersion().series()) versions_.push_back(version);
    }
}

void VersionChecker::getDownLoadFileList() {
    // One file list at a time: readFileList comes back here for the next, which keeps the packs in
    // the order of their versions.
    if (!versions_.empty()) {
        std::string version = versions_.front().text('_');
        versions_.pop_front();
        return request(formatted("VER_%s/%s", version, listName()), &VersionChecker::readFileList);
    }
    if (!isLanguageListed_)
        return request(formatted("%s/LOCAL_RES.json", languageFolder()), &VersionChecker::readLocalFile);
    // The queue is complete only here, after all lists have been read.
    if (downloads_.empty()) return endPass();
    // checkSpace has already told the player what is missing.
    if (!checkSpace()) return;
    // Taken now for the progress text, because the queue shrinks with each installed pack.
    downloadCount_ = static_cast<int>(downloads_.size());
    downloadsBegun_ = 0;
    downLoadResource();
}

void VersionChecker::readFileList(const Value& file) {
    FileList list(file);
    auto installed = installedPack();
    // Packs of the installed version are skipped up to the last one that is there. With pack 2
    // installed out of 5, the loop begins at index 2 and queues packs 3, 4 and 5. For another
    // version it begins at 0.
    int first = installed && installed->version == list.version ? installed->number : 0;
    for (int i = first; i < std::ssize(list.kilobytes); ++i)
        downloads_.push_back({.number = {list.version, i + 1}, .kilobytes = list.kilobytes[i]});
    getDownLoadFileList();
}

void VersionChecker::readLocalFile(const Value& file) {
    // Set before going back, or the hub would ask for the same list again.
    isLanguageListed_ = true;
    if (bringsNoResources_)
        downloads_.push_back({.language = languageCode(), .kilobytes = languageKilobytes(file, languageCode())});
    getDownLoadFileList();
}

bool VersionChecker::checkSpace() const {
    // Unpacked, a pack takes up to a fifth more than its archive, which lies beside it until then.
    int64_t largestArchive = std::ranges::max(downloads_, {}, &Pack::kilobytes).kilobytes;
    // In megabytes. Packs of 100000 and 50000 kilobytes need 180000 unpacked and 100000 for the
    // larger archive, which makes 273.
    int64_t needed = (kilobytesToCome() * 6 / 5 + largestArchive) / 1024;
    // One that has just failed may have named more.
    needed = std::max(needed, (installer_->neededSpace() + megabyte - 1) / megabyte);
    int64_t missing = needed - freeSpace() / megabyte;
    if (missing > 0) giveUp(formatted(localizable("CGuildRaidReadyLayer_005"), missing));
    return missing <= 0;
}

void VersionChecker::endPass() {
    // A newer app may have brought what was still on its way.
    PackInstaller::forgetDownload(savePath());
    // Put off until now, so that an app of the right series has its packs before it is sent to the
    // store.
    if (isAppTooOld_) return showUpdateAlert();
    if (IntroScene* intro = IntroScene::running()) intro->doSetData();
}

bool VersionChecker::usesQaLists() const {
    return isQa_ || CWebClient::getInstance()->contentServerType == ContentServerType::QaLists;
}

// ---- The packs

int64_t VersionChecker::kilobytesToCome() const {
    int64_t sum = 0;
    for (const Pack& pack : downloads_) sum += pack.kilobytes;
    return sum;
}

void VersionChecker::downLoadResource() {
    IntroScene* intro = IntroScene::running();
    // With the intro gone, nothing more is begun. The next pass finds the rest from the settings.
    if (!intro) return;
    // The player is asked once in a pass, and not at all while the film shows that an agreed
    // download goes on. His consent leads back here with asked_ set.
    if (!asked_ && !intro->isDownloadAniShown()) return askForDownload();
    if (Node* message = Director::runningScene()->childByName(messageName)) message->removeFromParent();
    intro->playDownloadAni(0);
    ++downloadsBegun_;
    // The packs of all languages bring the same files, so that one of them may have replaced this one's since.
    if (!downloads_.front().language.empty()) PackInstaller::forgetVersions();
    // Measured anew for each pack, since the one before has used up some of it.
    installer_->freeSpace = freeSpace();
    // The pack stays at the front until onSuccess, so that after a failure its size still counts
    // in checkSpace.
    installer_->install(addressesOf(downloads_.front()));
}

void VersionChecker::askForDownload() {
    // Set before the question is answered, or the consent would only bring up the question again.
    asked_ = true;
    bool isKorean = CLocalizable::getInstance()->language() == Language::Korean;
    std::string question = localizable(isKorean ? "리소스 파일을 다운로드 합니다.\n3G/LTE 환경에서 다운로드 진행 시\n"
                                                  "요금이 부과될 수 있으니\nWIFI 환경을 권장합니다.\n"
                                                  "(약 %d.%dMB 다운로드 예정)"
                                                : "CDN_pop_000");
    int64_t kilobytes = kilobytesToCome();
    int64_t rest = kilobytes % 1024;
    // 5420 kilobytes are 5 megabytes and 300 kilobytes, shown as 5.3. A rest of 1010 would give 10
    // tenths and is held at 9, and a rest of 40 is raised to 1, so that a small download isn't
    // shown as 0.0.
    int64_t tenths = rest >= 900 ? 9 : std::max<int64_t>(rest / 100, 1);

    Utility::CAlertPopupLayer* alert = showNoticeAlert(formatted(question, kilobytes / 1024, tenths));
    alert->setTextAreaSize({640, 240});
    alert->getMessageText()->label()->setFontSize(30);
    alert->setOKCallback({this, [this] { downLoadResource(); }});
}

PackInstaller::Pack VersionChecker::addressesOf(const Pack& pack) const {
    // A language pack has fixed file names in a folder of its own, while the names of the others
    // contain their number.
    if (!pack.language.empty()) {
        std::string folder = formatted("%s/%s/%s/", server_, languageFolder(), pack.language);
        return {.archive = folder + "res.zip", .version = folder + "version.txt", .folder = savePath()};
    }
    // Pack 2 of version 1.0.4 with sound lies at VER_1_0_4/resource_1_0_4_2_ogg.zip, next to
    // version_1_0_4_2_ogg.txt.
    std::string folder = formatted("%s/VER_%s/", server_, pack.number.version.text('_'));
    std::string name = fullName(pack.number);
    return {.archive = formatted("%sresource_%s.zip", folder, name),
            .version = formatted("%sversion_%s.txt", folder, name),
            .folder = savePath()};
}

std::string VersionChecker::fullName(const PackNumber& pack) const {
    // The same name goes into the address and into the settings, where installedPack cuts the
    // ending off again.
    bool hasSound = std::ranges::find(soundPacks_, pack) != soundPacks_.end();
    return pack.name() + (hasSound ? "_ogg" : "");
}

void VersionChecker::onProgress(int percent) {
    logLine("Resource Download... %d%%, (%d/%d)", percent, downloadsBegun_, downloadCount_);
    std::string files = formatted(localizable("CGuildRaidReadyLayer_006"), downloadsBegun_, downloadCount_);
    CPlatform::getInstance()->progressDownloadBar(percent, formatted("%d%% %s", percent, files));
}

void VersionChecker::onSuccess() {
    // A copy, because the entry is removed from the queue in the next line.
    const Pack pack = downloads_.front();
    downloads_.pop_front();
    if (pack.language.empty()) {
        // Recorded after each pack, so that the next pass begins behind it and not at the start of
        // the version.
        Settings::set("savedResourceVer", fullName(pack.number));
        game().contentVersion = pack.number.version.text();
    } else {
        Settings::set("downLanguage", wantedLanguage());
        // Saved together with the language. forgetOldPacks compares it and would otherwise drop
        // the language pack in the next pass.
        Settings::set("localVer", languageVersion_);
    }
    // The caches below are cleared once, after the last pack.
    if (!downloads_.empty()) return downLoadResource();

    IntroScene* intro = IntroScene::running();
    if (!intro) return;
    intro->removeDownloadAni();
    // Texts, layouts, sounds and pictures in memory are still those from before the download.
    CLocalizable::getInstance()->reset();
    Layouts::clearCache();
    Audio::shutDown();                 // with the old sounds
    removePlistCache("MercUI.plist");  // the village loads the new one; the other sheets are loaded before the title
    // Another pass checks the result: with everything installed it finds an empty queue and goes
    // on to the tables.
    intro->checkVersion();
}

void VersionChecker::onError(PackInstaller::Error error) {
    switch (error) {
        case PackInstaller::Error::NoNewVersion:
            logLine("no new version");
            // The pack is there already, so it is recorded and taken from the queue like one that
            // was just installed.
            onSuccess();
            Settings::flush();
            break;
        case PackInstaller::Error::Network:
            logLine("network error");
            // The film and the bar stay. The next pass sees by the film that it needn't ask again
            // and can wait longer for the network.
            CPlatform::getInstance()->progressDownloadBar(-1, localizable("IntroScene_006"));
            if (IntroScene* intro = IntroScene::running())
                intro->scheduleOnce("newPass", secondsBetweenPasses, {this, &VersionChecker::get_cdn_info});
            break;
        case PackInstaller::Error::File:
            // checkSpace shows its own message when room is lacking, so the general one is kept
            // for other causes.
            if (checkSpace()) showError();
            break;
        case PackInstaller::Error::Unpacking:
            showError();
            break;
    }
}

// ---- Messages

void VersionChecker::giveUp(std::string_view message) {
    // The progress bar goes with the film, so that no download seems to run behind the message.
    removeFilm();
    backKey().showNetworkErrorPop(Utility::EAlertType::Farewell, message);
}

void VersionChecker::showUpdateAlert() {
    removeFilm();
    showNoticeAlert(localizable("CGuildRaidReadyLayer_007"))->setOKCallback([] {
        // The store is opened while the game still runs. After that the game ends, so that an
        // outdated app can't go on.
        openStore();
        adbrix_end();
        Director::end();
    });
}

void VersionChecker::showError() {
    backKey().aborted = false;
    giveUp(localizable("IntroScene_002"));
}
