#pragma once

#include "Classes/common/popups/CPopupLayer.h"

namespace RewardLayer {

/// The calendar of rewards for coming back every day.
class CAttendanceRewardPopupLayer : public Utility::CPopupLayer {
public:
    enum class AcceptToday { No, Yes };
    enum class ViewState : int { Normal = 0, NewUser = 1, Comeback = 2 };
    static RefPtr<CAttendanceRewardPopupLayer> create(AcceptToday accept, ViewState view);
    /// With the day's reward, when the player comes into his village.
    static void showToday(Node* parent);
    /// No other pop-up follows when it closes.
    void setForceClose(bool force);
};

}  // namespace RewardLayer
