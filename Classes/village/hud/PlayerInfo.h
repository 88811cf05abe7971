#pragma once

class CGlobalData;

/// Opens the pop-up that says whose village this is: name, civilisation, level, experience and guild.
void doActViewMyInfo(const CGlobalData& game);
