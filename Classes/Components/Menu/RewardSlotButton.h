#pragma once

#include "engine/ui/Menu.h"

#include <string_view>

/// A box in a row of rewards. It shows the reward's name while the finger is on it.
class RewardSlotButton : public MenuItemSprite {
public:
    /// Its position in the list.
    virtual int getIndex() const = 0;

    void selected() override;
    void unselected() override;

protected:
    bool initWithFileName(std::string_view picture, Function function);
    void setRewardName(std::string_view name);

private:
    RefPtr<Node> nameBox_;
};
