#pragma once

#include "Classes/common/popups/CPopupLayer.h"

namespace RewardLayer {

class CAttendanceRewardNode;

/// The calendar of presents for coming back every day. It only shows them: the server sends them by mail.
class CAttendanceRewardPopupLayer : public Utility::CPopupLayer {
public:
    /// Today's card is stamped before the player's eyes, and then the pop-up closes by itself.
    enum class AcceptToday { No, Yes };
    enum class ViewState : int { Normal = 0, NewUser = 1, Comeback = 2 };
    static RefPtr<CAttendanceRewardPopupLayer> create(AcceptToday accept, ViewState view);
    CAttendanceRewardPopupLayer();
    ~CAttendanceRewardPopupLayer() override;

    /// Above everything of the village, where the back key finds it.
    void show(Node* parent);
    /// With the day's present, when the player comes into his village.
    static void showToday(Node* parent);

    /// No other calendar follows when it closes.
    void setForceClose(bool force) { forceClose_ = force; }
    /// After the last calendar.
    void setCloseCallback(Callback<void()> callback) { closeCallback_ = std::move(callback); }

    void onEnter() override;
    void didTouchCancelButton() override { close(); }  // which can be heard however it closes

private:
    bool init(AcceptToday accept, ViewState view);
    void updateState();
    Vec2 placeOfDay(int day) const;
    void didReceiveAcceptCallback();
    void closing() override;

    AcceptToday accept_ = AcceptToday::No;
    ViewState view_ = ViewState::Normal;
    bool forceClose_ = false;
    Callback<void()> closeCallback_;
    std::vector<RefPtr<CAttendanceRewardNode>> cards_;
};

}  // namespace RewardLayer
