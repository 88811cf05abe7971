#pragma once

#include "device/ActivityReports.h"

/// What the game does when the activity around it reports something.
class GameReports : public ActivityReports {
public:
    void permissionAlert() override;
    void startIntro() override;
    void sendDeviceMessage(const std::string& message) override;
};
