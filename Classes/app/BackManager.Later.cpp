/*
 * Hands out one shared `BackManager`, whose three methods for codes do nothing but call
 * `notBuiltYet`.
 */
#include "Classes/app/BackManager.h"

#include "Classes/common/Later.h"

BackManager* BackManager::getShared() {
    static BackManager instance;
    return &instance;
}
void BackManager::initVal() { notBuiltYet(); }
void BackManager::pushSubSeq(BackCode) { notBuiltYet(); }
void BackManager::deleteSubSeq() { notBuiltYet(); }
