/*
 * Defines NoticeMessage alone; the status queue is in CGlobalData.Status.cpp.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

void CGlobalData::NoticeMessage(std::string_view, NoticePlace) { notBuiltYet(); }
