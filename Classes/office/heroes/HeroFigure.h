#pragma once

class Node;
class Skeleton;

// A hero as the office and other screens show him. None of this needs an open office.

namespace Office {

enum class HeroStand : int {
    WithLevel = 0,
    WithInfoMark = 1,  // and name and level
    WithName = 2,      // and level
    Shadow = 3,        // and level, before a battle
};
/// On his stand, which is the parent's child `OfficeTag::Hero`, and in place of the one who is there. Answers the
/// figure, which has that tag on the stand; none for an id below 1.
Skeleton* drawHeroChar(Node* parent, int heroId, int x, int y, HeroStand stand);
/// The figure alone, standing, in the skin of his level and with his weapon; none without its files.
Skeleton* drawHeroFigure(Node* parent, int heroId, int x, int y, int tag);
void setHeroEquipedItem(Skeleton* figure, int heroId);
/// 1 for a hero whom the player doesn't have.
int levelOfHero(int heroId);

/// Makes one of the player's heroes the current one, or in the defence formation its hero. He answers with a word.
void setHeroData(int heroId);

}  // namespace Office
