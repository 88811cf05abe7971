/*
 * Draws a popup whose content is thrown away and drawn anew for each page, so a page shows the
 * stored state and not what its old widgets held. Tabs, switches and languages all come back to
 * drawSettingContent through turnTo. A switch changes the shared CSettingInfo at once, and
 * closing() sends the result. A volume takes effect while its slider moves. A language is a mere
 * choice in chosenLanguage_ until it is confirmed, and then the game restarts.
 */
#include "Classes/Components/Popup/settings/SettingsPopup.h"

#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/settings/SettingsLooks.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/CPlatformMessageSender.h"
#include "Classes/app/LocalNotifications.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/sound/CSoundManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/services/Audio.h"
#include "engine/services/Settings.h"
#include "engine/ui/Slider.h"

using namespace SettingsLooks;

namespace {

constexpr float contentWidth = 746;
constexpr float middle = contentWidth / 2;

// Both sliders share the handler volumeControl, which tells them apart by this tag.
enum VolumeTag : int { MusicVolume = 1, EffectVolume = 2 };

struct Switch {
    std::string_view name;
    std::string_view labelKey;
    // A pointer to a member, so that one piece of code can draw and flip whichever setting the row
    // stands for.
    bool CSettingInfo::*isOn;
    /// What follows at once from its new value.
    void (*changed)(bool isOn) = nullptr;
};
// Rows are drawn in this order, and pushControl gets the index into this table. Vibration has to
// stay last: drawNotifications leaves it out by counting one row less.
constexpr Switch switches[] = {
    {"Attack", "kelMorPopViewLayer_048", &CSettingInfo::attackPush},
    {"News", "kelMorPopViewLayer_049", &CSettingInfo::noticePush},
    {"Upgrade", "kelMorPopViewLayer_050", &CSettingInfo::enchantPush, handleEnchantNotificationEvent},
    {"Production", "kelMorPopViewLayer_051", &CSettingInfo::produceCompletePush, handleProduceNotificationEvent},
    {"Workshop", "kelMorPopViewLayer_052", &CSettingInfo::makeCompletePush, handleMakeNotificationEvent},
    {"ActionPoint", "kelMorPopViewLayer_053", &CSettingInfo::actionPointPush, handleActingNotificationEvent},
    // Only on devices that can.
    {"Vibration", "Auto_mode_008", &CSettingInfo::vibration,
     [](bool isOn) {
         // Turning it on asks for a vibration at once; turning it off does nothing more.
         if (isOn) Utility::CPlatformMessageSender::getInstance()->requestVibrate();
     }},
};

/// From number 1 on.
constexpr struct {
    // Drawn as it stands and not looked up among the localized texts, so it reads the same in
    // whichever language is set.
    std::string_view name;
    // The number is stored as well as this code, so the order matters: number 4 is index 3, "zh".
    // Moving an entry would give numbers already stored another meaning.
    std::string_view code;
} languages[] = {
    {"English", "en"},   {"한국어", "ko"},    {"日本語", "ja"},  {"繁體中文", "zh"}, {"Español", "es"},
    {"Português", "pt"}, {"Indonesia", "in"}, {"Deutsch", "de"}, {"Français", "fr"},
};
// Has to match the place of "ko" in the table above.
constexpr int korean = 2;

int storedLanguage() { return Settings::getInt("languageType"); }

}  // namespace

SettingsPopup::SettingsPopup() : VillagePopup({.code = BackCode::Settings, .view = "OPTION"}) {}

void SettingsPopup::build() {
    Node* panel = drawFrame(whole(frameSize.width), whole(frameSize.height), localizable("kelMorPopViewLayer_029"));
    // The title hangs in the frame beside the panel, so it is reached through the panel's parent.
    // Without a plate or a title there, the outline is left out.
    Node* plate = panel->parent()->childByTag(PopupPart::Frame)->childByTag(PopupPart::Plate);
    if (auto* title = plate ? plate->child<Label>(PopupPart::Title) : nullptr) title->setOutline({61, 55, 32}, 6);

    content_ = drawPanel(panel, "ui_list_scroll_box.png", {}, {}, {panel->width() / 2, 446});
    // Pages differ in height, 296 or 392. Held by its top edge, the content keeps that edge at 446
    // and grows downwards.
    content_->setAnchor(Anchor::top);
    // Called directly and not through turnTo, which would play the selection sound on opening.
    drawSettingContent(Page::Information);
}

void SettingsPopup::closing() {
    // If the login has brought none, all but the changed one would be turned off there.
    const bool areOptionsKnown = game().settingInfo->deviceType != 0;
    // However many switches were pressed, one request goes out. Turning one on and off again
    // counts as a change too.
    if (optionsChanged_ && areOptionsKnown) CWebClient::askQuietly()->UpdateOption();
}

// ---- Pages

void SettingsPopup::turnTo(Page page) {
    game().PlayEffect(Effect::Select);
    drawSettingContent(page);
}

void SettingsPopup::drawSettingContent(Page page) {
    // This also removes the tab, box or button whose press led here, so code that runs after the
    // redraw must not touch it.
    content_->removeAllChildren();
    // The height has to be set before drawTabs, which puts the tabs at the content's upper edge.
    content_->setContentSize({contentWidth, page == Page::Language ? 296.f : 392.f});
    // For the language page no tab matches, so all three stay enabled and lead away from it.
    drawTabs(page);
    switch (page) {
        case Page::Information:
            return drawInformation();
        case Page::Sound:
            return drawSound();
        case Page::Notifications:
            return drawNotifications();
        case Page::Language:
            return drawLanguages();
    }
}

void SettingsPopup::drawTabs(Page shown) {
    constexpr std::pair<Page, std::string_view> tabs[] = {
        {Page::Information, "InformationTab"}, {Page::Sound, "SoundTab"}, {Page::Notifications, "NotificationsTab"}};
    for (const auto& [page, name] : tabs) {
        // The number picks both the picture and the place: Sound is 2, so its text is
        // "05_b_tab_text2-1.png" when shown and "05_b_tab_text2-2.png" otherwise, and its x is 82
        // + 136 = 218.
        const int number = static_cast<int>(page);
        const bool isShown = page == shown;
        Sprite* face = drawSprite(nullptr, isShown ? "00_common_tap06.png" : "00_common_tap05.png");
        drawSprite(face, formatted("05_b_tab_text%d-%d.png", number, isShown ? 1 : 2));
        MenuItem* tab = SetButton(content_, face, nullptr, nullptr, {this, [this, to = page] { turnTo(to); }},
                                  {.name = name, .x = 82 + 136 * (number - 1), .y = content_->height(), .z = -1});
        tab->setAnchor(Anchor::bottom);
        // The shown page's own tab can't be pressed, which would only draw the same page again.
        tab->setEnabled(!isShown);
    }
}

// ---- Sound

void SettingsPopup::drawSound() {
    auto drawVolume = [this](VolumeTag tag, std::string_view name, std::string_view labelKey, float top, float volume) {
        Node* box = drawPanel(content_, "05_b_option_sound_bg.png", {}, {703, 161}, {middle, top});
        box->setAnchor(Anchor::top);
        _putStr(box, 16, 138, localizable(labelKey), {.size = 30, .align = Align::Left});
        Node* bar = drawSprite(box, "05_b_option_sound_bar.png", {.y = 57});

        Node* track = drawSprite(nullptr, "05_b_option_sound_bar2.png");
        // The slider gets a track that can't be seen; what shows in its place is the bar drawn in
        // the box.
        track->setOpacity(0);
        auto slider = Slider::create(track, drawSprite(nullptr, "05_b_option_sound_bar2.png"),
                                     drawSprite(nullptr, "05_b_option_sound_handle.png"));
        // Set before the handler, so that giving the slider its first value can't reach
        // volumeControl and store it again.
        slider->setValue(volume);
        slider->setHandler({this, &SettingsPopup::volumeControl});
        drawSprite(bar, slider, {.name = name, .tag = tag});
    };
    drawVolume(MusicVolume, "MusicSlider", "kelMorPopViewLayer_046", 355, Audio::musicVolume());
    drawVolume(EffectVolume, "EffectSlider", "kelMorPopViewLayer_047", 182, Audio::effectVolume());
}

void SettingsPopup::volumeControl(Slider* slider) {
    const bool isMusic = slider->tag() == MusicVolume;
    isMusic ? CSoundManager::getInstance()->SetBGMVolume(slider->value())
            : CSoundManager::getInstance()->SetEffectVolume(slider->value());
    Settings::set(isMusic ? "BGMVol" : "fxVol", slider->value());
    // While the slider is held, the volume is heard and set but not yet flushed. That waits for
    // the call after the release, so a drag doesn't flush at each move.
    if (slider->isHeld()) return;
    Settings::flush();
    if (!isMusic) game().PlayEffect(Effect::Button);  // a sample of the new volume
}

// ---- Notifications

void SettingsPopup::drawNotifications() {
    const CSettingInfo& settings = *game().settingInfo;
    // Seven rows with vibration, six without.
    const int rows = static_cast<int>(std::size(switches)) - (settings.canVibrate ? 0 : 1);
    // Both layouts fit the height of 392: the last of seven rows has its top at 378 - 6 * 53 = 60,
    // the last of six at 378 - 5 * 61 = 73, and each is less tall than that.
    const float rowHeight = settings.canVibrate ? 49 : 54;
    const float rowStep = settings.canVibrate ? 53 : 61;
    const TextStyle word = Style::onPaper.sized(30).aligned(Align::Left);

    float top = 378;
    for (int row = 0; row < rows; ++row, top -= rowStep) {
        const Switch& option = switches[row];
        Node* bar = drawPanel(content_, "05_b_option_alarm_bg.png", {}, {727, rowHeight}, {middle, top});
        bar->setAnchor(Anchor::top);
        _putTextScale(bar, 19, center, localizable(option.labelKey), word.sized(storedLanguage() == korean ? 30 : 20),
                      370);

        // Two boxes for one bool: the one that matches it gets the check and is disabled. So a
        // press can only come from the other box, and pushControl may simply flip the value
        // without being told which box it was.
        for (const bool on : {true, false}) {
            const int x = on ? 454 : 598;
            const std::string name = formatted("%s%sButton", option.name, on ? "On" : "Off");
            MenuItem* box = SetButton(bar, drawSprite(nullptr, "05_b_option_box.png"), nullptr, nullptr,
                                      {this, [this, row] { pushControl(row); }}, {.name = name, .x = x, .z = frontZ});
            _putStr(bar, x + 30, center, localizable(on ? "ON" : "OFF"), word);
            if (settings.*option.isOn != on) continue;
            drawSprite(box, "05_b_option_check.png", {.z = 1});
            box->setEnabled(false);
        }
    }
}

void SettingsPopup::pushControl(int row) {
    const Switch& option = switches[row];
    // A reference into the game's shared settings, so the new value counts from here on, before
    // the server hears of it.
    bool& isOn = game().settingInfo.get()->*option.isOn;
    isOn = !isOn;
    optionsChanged_ = true;
    // Has to follow the flip, since the page is redrawn from the setting.
    turnTo(Page::Notifications);
    // Attack and News have nothing here; their new value is just reported on closing.
    if (option.changed) option.changed(isOn);
}

// ---- Language

void SettingsPopup::drawLanguages() {
    constexpr int columns = 3;
    constexpr float columnXs[columns] = {135, middle, contentWidth - 135};
    // 0 means that nothing has been chosen yet. Later redraws keep the choice, even after a visit
    // to another tab.
    if (chosenLanguage_ == 0) chosenLanguage_ = storedLanguage();
    drawBox(content_, {724, 278}, {middle, 287});

    for (int index = 0; index < std::ssize(languages); ++index) {
        const bool isChosen = index + 1 == chosenLanguage_;
        Sprite* face = drawSprite(nullptr, "05_option_btn.png");
        if (!isChosen) face->setColor({150, 150, 150});
        const std::string name = formatted("LanguageButton%d", index + 1);
        // Fills rows of three from the left: index 4 is in column 1 of row 1, so x is 373 and y is
        // 226 - 79 = 147.
        MenuItem* button =
            SetButton(content_, face, nullptr, nullptr, {this, [this, index] { choiceLanguage(index + 1); }},
                      {.name = name, .x = columnXs[index % columns], .y = 226 - 79 * (index / columns), .z = frontZ});
        button->setEnabled(!isChosen);
        _putStrFontShadow(button, center, center, languages[index].name,
                          isChosen ? Style::caption : Style::caption.colored({223, 214, 197}));
    }
    drawButton(content_, "ui_btn_common_pop_bg02.png", "kelMorPopViewLayer_115", 37,
               {this, &SettingsPopup::confirmLanguage}, {.name = "ConfirmLanguageButton", .y = -50});
}

void SettingsPopup::choiceLanguage(int number) {
    // Nothing is stored yet; closing the popup now drops the choice.
    chosenLanguage_ = number;
    turnTo(Page::Language);
}

void SettingsPopup::confirmLanguage() {
    // With the language unchanged there is nothing to restart for, so the button just closes the
    // popup.
    if (chosenLanguage_ == storedLanguage()) return close();
    Utility::CAlertPopupLayer::show(Utility::EAlertType::Question, localizable("Language_change_popviewer"))
        ->setOKCallback({this, &SettingsPopup::setLanguage});
}

void SettingsPopup::setLanguage() {
    // The number is at least 1 here, as the index below needs: a 0 could only have come from the
    // stored value, and then confirmLanguage would have closed the popup.
    Settings::set("languageType", chosenLanguage_);
    Settings::set("Language", languages[chosenLanguage_ - 1].code);
    // Written out before the restart, which has to find the new language.
    Settings::flush();
    CLocalizable::getInstance()->reset();
    SnsLoginLayer::restartGame();
}

void CPopViewLayer::initSetting() { open<SettingsPopup>(); }
void CPopViewLayer::closeSetting() { close<SettingsPopup>(); }
