/*
 * Resets match data by assigning a newly built record over the old one.
 */
#include "Classes/data/CMatchData.h"

#include "Classes/data/CGateData.h"

CMatchData::CMatchData() = default;
CMatchData::~CMatchData() = default;

void CMatchData::init() { *this = CMatchData(); }
