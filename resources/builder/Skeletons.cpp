/*
 * Contributes no skeleton tasks: the list it returns is empty.
 */
#include "resources/builder/Builder.h"

std::vector<Task> skeletonTasks() { return {}; }
