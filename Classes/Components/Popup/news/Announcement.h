#pragma once

#include "Classes/Components/Popup/host/VillagePopup.h"

#include <vector>

class MenuItem;

/// News without a frame. They darken the village and freeze its buttons, and leave it as they found it.
class Announcement : public VillagePopup {
public:
    ~Announcement() override;
    void cleanup() override;

protected:
    explicit Announcement(const Habits& habits);
    virtual void drawNews() = 0;
    void closed() override {}

    /// The dark band behind the words.
    Node* drawBar(int y);

private:
    void build() final;

    std::vector<RefPtr<MenuItem>> frozenButtons_;
};
