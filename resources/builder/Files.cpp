#include "resources/builder/Builder.h"

std::vector<Task> fileTasks() { return {}; }
