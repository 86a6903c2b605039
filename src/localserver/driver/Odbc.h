#pragma once

// ODBC's own headers, for the driver's sources only.
#include <sql.h>
#include <sqlext.h>
#include <sqltypes.h>
#include <sqlucode.h>
