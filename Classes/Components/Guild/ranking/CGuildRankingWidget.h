#pragma once

#include "engine/scene/Node.h"

class CGuildData;

namespace GuildLayer {

/// One guild in a list, 710 by 110 points. Its buttons only tell the list's owner.
class CGuildRankingWidget : public Node {
public:
    /// The list that it is a row of.
    enum class EViewState : int { RankingPopup = 0, WarRanking = 1, Search = 2, Recommended = 3 };
    static constexpr Size size{710, 110};

    static RefPtr<CGuildRankingWidget> create(CGuildData* guild, EViewState viewState);
    CGuildRankingWidget();
    ~CGuildRankingWidget() override;
    bool initWithGuild(CGuildData* guild, EViewState viewState);

    /// For a cell that is used again.
    void resetState(CGuildData* guild);
    CGuildData* getGuildData() const { return guild_; }
    /// The buttons of an inactive row are grey.
    void setActive(bool isActive);
    void setSelect(bool isSelected);

    using RowCallback = Callback<void(CGuildRankingWidget* row)>;
    RowCallback infoCallback;
    RowCallback joinCallback;

private:
    struct Parts;

    void updateViewState();
    void updateState();
    void updateRank();

    EViewState viewState_ = EViewState::RankingPopup;
    RefPtr<CGuildData> guild_;
    std::unique_ptr<Parts> parts_;
};

}  // namespace GuildLayer
