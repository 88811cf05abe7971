#pragma once

#include "Classes/data/records/CPostData.h"
#include "engine/scene/Node.h"

class CRewardIconNode;
class TextWidget;

namespace RewardLayer {

/// One day of a calendar of presents, around its position.
class CAttendanceRewardNode : public Node {
public:
    /// The special ones are those of the calendars for new and returning players.
    enum class ERewardType { Normal, Special };
    enum class EViewState { Waiting, Accepted };
    static RefPtr<CAttendanceRewardNode> create(int day, ERewardType type, EViewState state, const Value& reward);
    CAttendanceRewardNode();
    ~CAttendanceRewardNode() override;

    /// Stamps it after a moment, and calls back when that is over.
    void acceptReward();
    void setAcceptCallback(Callback<void()> callback) { acceptCallback_ = std::move(callback); }
    bool isAccepted() const { return isAccepted_; }

private:
    bool init(int day, ERewardType type, EViewState state, const Value& reward);
    void drawIcon();
    void drawTexts(int day);
    void enlarge();
    void updateState(EViewState state);
    void updateValueText();
    void onTouchButton();

    Node* part(std::string_view name) const;
    TextWidget* text(std::string_view name) const;
    /// Gold, cash and action points have pictures of their own.
    bool isPlain() const { return kind_ < MAIL_GIFT_TYPE::Army; }

    MAIL_GIFT_TYPE kind_{};
    int subType_ = 0;
    int count_ = 0;
    std::string title_;
    bool isHighlight_ = false;
    bool isSpecial_ = false;
    bool isAccepted_ = false;
    Callback<void()> acceptCallback_;
    RefPtr<Node> root_;
    RefPtr<CRewardIconNode> icon_;
};

}  // namespace RewardLayer
