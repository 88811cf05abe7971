/*
 * Gives the login, account, nickname and option requests of CWebClient bodies that only call
 * notBuiltYet(), so the reply handlers that ask for them have something to link to, while nothing
 * is sent from here and the string arguments are dropped.
 */
#include "Classes/net/CWebClient.h"

#include "Classes/common/Later.h"

void CWebClient::VersionCheck() { notBuiltYet(); }
void CWebClient::AuthLogin() { notBuiltYet(); }
void CWebClient::GuestLogin() { notBuiltYet(); }
void CWebClient::requestLogin() { notBuiltYet(); }
void CWebClient::DuplicationNickName(std::string_view) { notBuiltYet(); }
void CWebClient::CreateCivil(std::string_view) { notBuiltYet(); }
void CWebClient::GetStartingData() { notBuiltYet(); }
void CWebClient::GetHeroCard() { notBuiltYet(); }
void CWebClient::AuthLeave() { notBuiltYet(); }
void CWebClient::AuthRetract() { notBuiltYet(); }
void CWebClient::Guest2Member() { notBuiltYet(); }
void CWebClient::reqInterLockCode() { notBuiltYet(); }
void CWebClient::interLockLogin(std::string_view) { notBuiltYet(); }
void CWebClient::UpdateOption() { notBuiltYet(); }
