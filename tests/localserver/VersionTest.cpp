#include "localserver/Version.h"

#include <gtest/gtest.h>

TEST(Version, IsNewEnoughForThePrograms)
{
    EXPECT_GE(std::string(korvelsql::productVersion), "07.00.0961");
}
