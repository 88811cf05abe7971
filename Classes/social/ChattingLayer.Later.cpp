/*
 * Answers createWithSize through notBuiltYet; the size isn't used.
 */
#include "Classes/social/ChattingLayer.h"

#include "Classes/common/Later.h"

RefPtr<ChattingLayer> ChattingLayer::createWithSize(Size) { return notBuiltYet<RefPtr<ChattingLayer>>(); }
