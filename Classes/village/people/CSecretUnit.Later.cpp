/*
 * Placeholder bodies for two methods, which only call notBuiltYet().
 */
#include "Classes/village/people/CSecretUnit.h"

#include "Classes/common/Later.h"

void CSecretUnit::SetUNIT() { notBuiltYet(); }
void CSecretUnit::SetTalk() { notBuiltYet(); }
