#include "Classes/data/records/CMatchData.h"

#include "Classes/data/records/CGateData.h"

CMatchData::CMatchData() = default;
CMatchData::~CMatchData() = default;

void CMatchData::init() { *this = CMatchData(); }
