#include "resources/builder/Build.h"

void writeContent(const BuildResult&, const BuildOptions&) {}
