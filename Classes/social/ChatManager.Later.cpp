/*
 * Hands out and ends the one ChatManager through Singleton; the three methods for the connection
 * do nothing but call notBuiltYet.
 */
#include "Classes/social/ChatManager.h"

#include "Classes/common/Later.h"
#include "Classes/common/Singleton.h"

ChatManager* ChatManager::getInstance() { return Singleton<ChatManager>::get(); }
void ChatManager::destroy() { Singleton<ChatManager>::destroy(); }
void ChatManager::setChatIP() { notBuiltYet(); }
void ChatManager::connectAnew() { notBuiltYet(); }
void ChatManager::closeForGood() { notBuiltYet(); }
