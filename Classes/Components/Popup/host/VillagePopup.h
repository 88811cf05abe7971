#pragma once

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/BorrowedSheets.h"
#include "Classes/common/sound/Sounds.h"
#include "engine/scene/Layer.h"

#include <string_view>

/// A pop-up on the village's host. It opens and closes in the way that they all share, and draws itself:
///
///     RankingPopup::RankingPopup() : VillagePopup({.code = BackCode::Ranking}) {}
///
///     void RankingPopup::build() {
///         loadSheets({"QZ_UI_RankList.plist"});
///         Node* panel = drawFrame(796, 621, localizable("kelMorPopViewLayer_025"));
///     }
class VillagePopup : public Layer {
public:
    /// For the host, once the pop-up is its child.
    void open();
    /// What its close button and the back key do. Closing twice is closing once.
    void close();

    void cleanup() override;

protected:
    static constexpr int silence = 0;
    static constexpr uint8_t usualDim = 192;

    struct Habits {
        BackCode code = BackCode::None;
        /// Its name for the analytics, if it has one. They then hear of the return to the village as well.
        std::string_view view = {};
        int closeEffect = Effect::Close;
    };
    explicit VillagePopup(const Habits& habits);

    virtual void build() = 0;
    /// Just before `close` takes it away.
    virtual void closing() {}
    /// Just after. This one gives the village back to the player.
    virtual void closed();

    /// Empties the host and takes the code away, without a sound and without anything that follows.
    void dismiss();
    /// Until it leaves.
    void loadSheets(std::initializer_list<std::string_view> sheets) { sheets_.load(sheets); }
    /// The usual frame, with a button that closes. Answers its panel, whose parent is the layer that pops in.
    Node* drawFrame(int width, int height, std::string_view title, int offsetY = 0);

private:
    Habits habits_;
    BorrowedSheets sheets_;
};
