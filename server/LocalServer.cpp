#include "server/LocalServer.h"
