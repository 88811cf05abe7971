#pragma once

#include "Classes/common/popups/CPopupLayer.h"

#include <array>
#include <vector>

class Button;
class Skeleton;
class Sprite;

namespace RankSelectLayer {

/// Before a rank-up the player may choose the civilisation and the soldier type of the new card, each for cash. The
/// pop-up only tells the choice: both count from 0, and -1 is none.
class CRankSelectPopupLayer : public Utility::CPopupLayer {
public:
    /// For a new card of this grade, with what he has chosen before.
    static RefPtr<CRankSelectPopupLayer> create(int targetRank, int civil, int soldierType);
    CRankSelectPopupLayer();
    ~CRankSelectPopupLayer() override;

    Callback<void(int civil, int soldierType)> okCallback;

private:
    struct Choice {
        int selected = -1;
        std::array<std::string_view, 3> names;  // in its pictures
        std::vector<RefPtr<Button>> buttons;
        RefPtr<Sprite> sprite;
        RefPtr<Skeleton> animation;
    };

    bool initWithRank(int targetRank, int civil, int soldierType);
    void drawCard();
    void setUp(Choice& choice, std::string_view kind, std::string_view figure);
    void select(Choice& choice, int index);
    void updateState();
    void didTouchOKButton();

    int targetRank_ = 0;
    Choice civil_, type_;
};

}  // namespace RankSelectLayer
