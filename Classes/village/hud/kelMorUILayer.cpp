#include "Classes/village/hud/kelMorUILayer.h"

#include "Classes/data/state/CGlobalData.h"

RefPtr<kelMorUILayer> kelMorUILayer::create(CGlobalData* game) {
    return makeWith<kelMorUILayer>(&kelMorUILayer::initData, game);
}

bool kelMorUILayer::initData(CGlobalData* game) {
    game_ = game ? game : CGlobalData::getInstance();
    return true;
}
