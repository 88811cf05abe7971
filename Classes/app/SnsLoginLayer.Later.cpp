/*
 * Forwards the server code query to a helper template from Later.h.
 */
#include "Classes/app/SnsLoginLayer.h"

#include "Classes/common/Later.h"

std::string SnsLoginLayer::getServerCode() { return notBuiltYet<std::string>(); }
