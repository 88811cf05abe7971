/*
 * Leaves the hall's sign unfilled: `updateState` only calls `notBuiltYet`.
 */
#include "Classes/Components/Guild/hall/CGuildObjectInfoNode.h"

#include "Classes/common/Later.h"

void CGuildObjectInfoNode::updateState() { notBuiltYet(); }
