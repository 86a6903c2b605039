#pragma once

#include "platform/Exception.h"
