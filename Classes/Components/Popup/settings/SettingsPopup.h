#pragma once

#include "Classes/Components/Popup/host/VillagePopup.h"

class Slider;

/// The settings: what there is to know of the game and the account, the volumes, the notifications and the language.
/// A volume is stored when its slider is released, and switches are reported when it closes.
class SettingsPopup : public VillagePopup {
public:
    SettingsPopup();

    /// No tab leads to the language.
    enum class Page : int { Information = 1, Sound = 2, Notifications = 3, Language = 4 };
    void drawSettingContent(Page page);

    static void openCustomerCenter();
    static void openOfficialCafe();
    static void openFacebook();

private:
    void build() override;
    void closing() override;
    void turnTo(Page page);
    void drawTabs(Page shown);

    // SettingsPopup.Information.cpp
    void drawInformation();
    void drawLinks(Node* box);
    void showCredit();

    void drawSound();
    void volumeControl(Slider* slider);

    void drawNotifications();
    void pushControl(int row);

    void drawLanguages();
    void choiceLanguage(int number);
    void confirmLanguage();
    void setLanguage();

    RefPtr<Node> content_;
    bool optionsChanged_ = false;
    int chosenLanguage_ = 0;  // from 1, once its page has been drawn
};
