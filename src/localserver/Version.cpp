#include "localserver/Version.h"

namespace korvelsql
{
const char *const productVersion = "11.00.7001";

}
