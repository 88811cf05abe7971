#pragma once

class Node;

// What the hero views offer to the office's buttons and to other screens.

namespace Office {

void openViewHeroInfo(int heroId);
enum class Celebrate { No, Yes };
/// Celebrated when he has just risen.
void openViewHeroUpgrade(int heroId, Celebrate rise = Celebrate::No);
void setHeroUpgrade(Node* sender);

}  // namespace Office
