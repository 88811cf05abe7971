#pragma once

class CGlobalData;
class Value;

/// From the "userInfo" of a friend's village.
void SetUserData(CGlobalData& game, const Value& user);
