#pragma once

// What nearly every test uses. Found by the include path: the same for every working copy, as the compiler cache needs
// it.
#include "../../cmake/precompiled.h"
#include "support/Printers.h"
