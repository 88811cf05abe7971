#include "resources/builder/Builder.h"

std::vector<Task> pictureTasks() { return {}; }
