/*
 * Works out a standing in per cent from a ranking's totals.
 */
#include "Classes/office/rankings/Rankings.h"

#include "Classes/net/replies/RankingReplies.h"

#include <cmath>

namespace PVPLayer {

// Rank 15 of 110 with 10 left out gives (15 - 10) / 100 * 100 = 5.
double percentOf(const Standing& standing) {
    double leftOut = standing.percentOffset, counted = standing.rankedTotal - leftOut;
    return counted == 0 ? NAN : (standing.rank - leftOut) / counted * 100;
}

}  // namespace PVPLayer
