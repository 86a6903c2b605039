#pragma once

// These names have moved: include the header that you need.

#include "foundation/Files.h"
#include "foundation/FullText.h"
#include "foundation/Onboarding.h"
#include "foundation/Paths.h"
#include "foundation/Security.h"
