#include "Classes/social/ChatManager.h"

#include "Classes/common/Later.h"

static RefPtr<ChatManager> instance;

ChatManager* ChatManager::getInstance() {
    if (!instance) instance = new ChatManager();
    return instance;
}
void ChatManager::destroy() { instance = nullptr; }
void ChatManager::setChatIP() { notBuiltYet(); }
void ChatManager::closeForGood() { notBuiltYet(); }
