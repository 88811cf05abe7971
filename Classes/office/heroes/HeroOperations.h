#pragma once

class Node;

// What the hero views offer to the office's buttons and to other screens.

namespace Office {

void openViewHeroInfo(int heroId);
void openViewHeroUpgrade(int heroId, bool afterUpgrade);
void setHeroUpgrade(Node* sender);

}  // namespace Office
