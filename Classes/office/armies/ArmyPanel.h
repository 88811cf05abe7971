#pragma once

#include "Classes/common/drawing/TextStyle.h"
#include "Classes/office/BottomPanel.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/armies/ArmyRules.h"

enum class Lack : int;

/// A panel below the army manager's list, for which the player picks cards from that list.
class ArmyPanel : public Node {
public:
    struct Look {
        ArmySelectMode mode;
        BackCode code;
        std::string_view title;
        std::string_view descriptionKey;
        float height = 233;
        OfficeButton close = OfficeButton::CloseArmyPanel;
    };
    /// The one that is open, or none.
    static ArmyPanel* current();

    /// Slides up in place of the office's pop-up, with nothing picked.
    void open(const Look& look);
    /// After each pick.
    void updateState();

protected:
    static constexpr int rowY = 92;
    /// The middle of the card that it works on.
    static constexpr int targetX = 110;

    /// What stays while it is open.
    virtual void drawFixedParts() {}
    /// What follows the picks, onto an empty node as large as the panel.
    virtual void drawState(Node* parent) = 0;

    /// An empty slot without a card.
    static void drawCard(Node* parent, int x, const CArmyData* card);
    /// The box behind a price, with the button that pays it.
    static MenuItemSprite* drawPayButton(Node* parent, int y, std::string_view wordKey, OfficeButton button,
                                         int64_t gold);
    struct CrestLook {
        std::string_view box;
        Vec2 rightEnd;
        TextStyle owned;
        TextStyle needed;
        float margin;
    };
    /// The pay button is grey while there are too few.
    static void drawCrests(Node* parent, const CrestLook& look, int crestId, int needed, Node* payButton);

private:
    RefPtr<Node> state_;
};

// What the army manager's panels and pop-ups share.

namespace Office {

inline constexpr int levelUpGuide = 506, nobleGuide = 538;
bool isGuideAt(int step);

ArmyListState& armies();
std::vector<int64_t> keysOf(const Armies& cards);

/// Before another pop-up takes the place of the detail screen.
void leaveArmyDetail();
/// Closes whatever lies over the army manager, which then shows the cards as they are now.
void returnToArmyManager();

/// Goes on at once when none of the cards wears anything, which would be lost with it. Otherwise the player is asked.
void askAboutEquipment(const Armies& cards, void (*goOn)(), void (*cancelled)() = nullptr);
/// Presses the button when the gold fits into the storage, or the player agrees to lose the rest.
void checkSaleStorage(int gold, OfficeButton confirm);
/// Takes the cards, and what they wear, out of the game state.
void useUp(const Armies& cards);

}  // namespace Office
