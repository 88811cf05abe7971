#pragma once

#include "Classes/common/popups/CPopupLayer.h"

#include <array>

namespace GuildLayer {

/// What a ranking pays for each bracket: one table, or two behind tabs.
class CGuildWarRewardPopupLayer : public Utility::CPopupLayer {
public:
    enum class EViewType : int { GuildWar = 1, PvpRanking = 2, TimeCrevice = 4 };
    /// On the war office.
    static CGuildWarRewardPopupLayer* show(EViewType viewType);
    bool initWithViewType(EViewType viewType);

    Callback<void()> closeCallback;

    void didTouchCloseButton();
    void didTouchCancelButton() override { didTouchCloseButton(); }

protected:
    RefPtr<Node> createRootNode() const override;

private:
    void updateState(int openTab);

    std::array<RefPtr<Node>, 2> tables_;
};

}  // namespace GuildLayer
