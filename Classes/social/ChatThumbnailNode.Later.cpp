/*
 * Answers create() with what notBuiltYet gives for this reference type.
 */
#include "Classes/social/ChatThumbnailNode.h"

#include "Classes/common/Later.h"

RefPtr<ChatThumbnailNode> ChatThumbnailNode::create() { return notBuiltYet<RefPtr<ChatThumbnailNode>>(); }
