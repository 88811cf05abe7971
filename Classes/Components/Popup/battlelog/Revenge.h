#pragma once

class CBattleLogData;
class CRevengeRequestData;

// These ask the server about the attacker. The war office then opens on him, or a notice says why it can't.

void goAttackRevenge(CBattleLogData* log);
/// For a friend.
void goAttackRevengeRequest(CRevengeRequestData* request);
