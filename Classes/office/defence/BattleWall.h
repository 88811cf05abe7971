#pragma once

class Node;

namespace Office {

/// A castle wall in the middle of the parent, as it stands in a battle. The picture is that of
/// `CGlobalData::GetWallLevelToImage`; an opponent's wall is mirrored.
void drawBattleWall(Node* parent, int wallImage, bool mirrored);

}  // namespace Office
