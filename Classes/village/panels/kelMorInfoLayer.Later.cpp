/*
 * Gives the panel's methods placeholder bodies that do nothing but call notBuiltYet(). C++ allows
 * one definition of a method per program, so a body here can't be linked together with a full one.
 */
#include "Classes/village/panels/kelMorInfoLayer.h"

#include "Classes/common/Later.h"

void kelMorInfoLayer::initInfoBG(InfoKind) { notBuiltYet(); }
void kelMorInfoLayer::closeButton() { notBuiltYet(); }
void kelMorInfoLayer::closeAction() { notBuiltYet(); }
void kelMorInfoLayer::closeActionInfo() { notBuiltYet(); }
void kelMorInfoLayer::ReleaseBG() { notBuiltYet(); }
void kelMorInfoLayer::ReleaseBuildInfo() { notBuiltYet(); }
void kelMorInfoLayer::initUpGradeInfo() { notBuiltYet(); }
void kelMorInfoLayer::actUpgrade() { notBuiltYet(); }
void kelMorInfoLayer::upGradeComplete() { notBuiltYet(); }
void kelMorInfoLayer::EventButton() { notBuiltYet(); }
void kelMorInfoLayer::upGradeCompleteMYS(Node*) { notBuiltYet(); }
