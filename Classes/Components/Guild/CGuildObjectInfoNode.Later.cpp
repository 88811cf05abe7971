/*
 * The node's updateState() does nothing but call notBuiltYet.
 */
#include "Classes/Components/Guild/CGuildObjectInfoNode.h"

#include "Classes/common/Later.h"

void CGuildObjectInfoNode::updateState() { notBuiltYet(); }
