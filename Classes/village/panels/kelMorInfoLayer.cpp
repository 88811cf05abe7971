#include "Classes/village/panels/kelMorInfoLayer.h"

RefPtr<kelMorInfoLayer> kelMorInfoLayer::create() { return makeWith<kelMorInfoLayer>(&kelMorInfoLayer::init); }
