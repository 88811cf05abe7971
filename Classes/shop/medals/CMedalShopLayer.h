#pragma once

#include "Classes/shop/ShopFrame.h"

#include <array>

class PictureCounter;

/// The shop whose goods cost medals, with a tab for each of the four kinds. What is bought comes by mail.
class CMedalShopLayer : public ShopFrame {
public:
    static RefPtr<CMedalShopLayer> create() { return make<CMedalShopLayer>(); }
    CMedalShopLayer();

    void InitShop();
    void update(float seconds) override;

private:
    static constexpr int medalKinds = 4;

    int page() const override;
    Tab tab(int index) const override;
    int step() const override;
    int listGoods(Node* list) override;

    void drawGauges();
    void drawBuyItemPopup(const Value& row);
    void BuyMedalItem(int goodsId);
    void drawBuySuccess();

    std::array<WeakPtr<PictureCounter>, medalKinds> counters_;
};
