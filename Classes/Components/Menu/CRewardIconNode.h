#pragma once

#include "Classes/data/records/CPostData.h"
#include "engine/scene/Node.h"

/// The picture of one reward or gift: plain, on the plate of a resource item, or as a small card. Only a card has a
/// size; either way the picture's middle stands at the node's position. Kinds without a picture leave it empty.
class CRewardIconNode : public Node {
public:
    /// Of resource items, with their grade.
    enum class Badge { Shown, Hidden };
    /// The sub-type tells draws and boxes apart, the id is that of an army, equipment or resource item, and the rank is
    /// an army's.
    static RefPtr<CRewardIconNode> createWithRewardInfo(MAIL_GIFT_TYPE kind, int subType, int itemId, int rank,
                                                        Badge badge);
    bool initWithRewardInfo(MAIL_GIFT_TYPE kind, int subType, int itemId, int rank, Badge badge);
    /// The name and `showsAmount` stay, unless the new kind has its own.
    void redraw(MAIL_GIFT_TYPE kind, int subType, int itemId, int rank, Badge badge);

    /// Whether the screen should write beside it how many there are.
    bool showsAmount() const { return showsAmount_; }
    /// The key of the name of a noble army, of equipment or of a resource item.
    const std::string& rewardName() const { return rewardName_; }

private:
    void drawIcon(MAIL_GIFT_TYPE kind, int subType, int itemId, int rank, Badge badge);
    void drawPlain(MAIL_GIFT_TYPE kind);
    void drawArmy(int armyId, int rank);
    void drawEquipment(int itemId);
    void drawResourceItem(int itemId, Badge badge);
    void drawResourceBox(int subType, Badge badge);
    void drawLottery(MAIL_GIFT_TYPE kind, int subType);

    void drawOnPlate(std::string_view picture, std::string_view badgePicture, Badge badge);
    void drawCard(std::string_view picture, int grade);

    bool showsAmount_ = true;
    std::string rewardName_;
};
