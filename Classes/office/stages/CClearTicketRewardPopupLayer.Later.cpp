/*
 * Defines the drawRows that takes an int, which only calls notBuiltYet().
 */
#include "Classes/office/stages/CClearTicketRewardPopupLayer.h"

#include "Classes/common/Later.h"

void WarLayer::CClearTicketRewardPopupLayer::drawRows(int) { notBuiltYet(); }
