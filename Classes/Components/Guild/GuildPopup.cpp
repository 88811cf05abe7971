/*
 * Shows the pop-up on the office at the alerts' z order.
 */
#include "Classes/Components/Guild/GuildPopup.h"

#include "Classes/office/kelMorOfficeLayer.h"

void GuildLayer::GuildPopup::showOnOffice(BackCode code) { show(&Office::office(), OfficeZ::Alert, code); }
