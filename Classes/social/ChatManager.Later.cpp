#include "Classes/social/ChatManager.h"

#include "Classes/common/Later.h"

ChatManager* ChatManager::getInstance() {
    static RefPtr<ChatManager> instance(new ChatManager());
    return instance;
}
void ChatManager::setChatIP() { notBuiltYet(); }
