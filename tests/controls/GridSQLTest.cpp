#include "controls/grids/JexGridSQL.h"
#include "foundation/services/Paths.h"
#include "platform/forms/StringGrid.h"
#include "platform/system/IniFile.h"
#include "support/AgencyTest.h"

#include <QDir>

class GridSQL : public AgencyTest
{
protected:
    GridSQL() { qputenv("XDG_DATA_HOME", FFolder.path().toUtf8()); }
};

TEST_F(GridSQL, StaysWholeWhenALoadFails)
{
    CopyGridIniFiles();
    TJexGridSQL grid;
    int done = 0;
    grid.OnSQLDone = [&] { ++done; };
    grid.OnAfterReadGridINI = [&] { grid.SetCustomColumnNames({"City"}, {"Town"}); };
    grid.SetJexSQLProcedure("GRID_LOOKUP_EMPLOYEE");
    grid.SetJexSQLParameters("NULL");
    grid.RefreshSQL();
    EXPECT_GT(grid.GetRowCount(), 0);
    EXPECT_FALSE(grid.CellText("Town", 1).isEmpty());
    grid.SetJexSQLParameters("NULL, 'one too many', 1, 2, 3");
    EXPECT_TRUE(Raises([&] { grid.RefreshSQL(); }));
    EXPECT_EQ(done, 2);
    EXPECT_FALSE(grid.Refreshing());
    EXPECT_EQ(grid.GetRowCount(), 0);
}

TEST_F(GridSQL, LayoutsOfFormerBuildsGoOn)
{
    QDir().mkpath(GetReadWritePathUser());
    const auto own = [](const char *file) { return GetReadWritePathUser() + QLatin1String(file); };
    CopyGridIniFiles();
    const QString section = "GRID_LOOKUP_EMPLOYEE";
    {
        TIniFile former(own("GRID01-26.INI"));
        former.WriteString(section, "SortOrder", "3 DESC");
        former.WriteString("GRID_GONE", "SortOrder", "1");
    }
    QFile::remove(own("GridBrevanePlus-28.INI"));
    CopyGridIniFiles();
    const TIniFile now(own("GRID03-28.INI"));
    EXPECT_EQ(now.ReadString(section, "SortOrder"), u"3 DESC");
    EXPECT_FALSE(now.SectionExists("GRID_GONE"));
}
