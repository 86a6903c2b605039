#include "foundation/database/Database.h"
#include "foundation/services/GLConfiguration.h"
#include "ledger/setup/Setup.h"
#include "screens/register/ScreenRegister.h"

QString AlreadyUsed(const char *what, const QString &value)
{
    return QString("The %1 \"%2\"\nis already being used so it cannot be added again.\n").arg(what, value);
}

namespace
{
// The context is the number of the page.
void Open(const TOpenRequest &request)
{
    static constexpr void (*Pages[])() = {SetUpFramework,           SetUpAccounts,     SetUpPostingDefaults,
                                          SetUpPostingExceptions,   SetUpPeriods,      SetUpBatchStatuses,
                                          SetUpCheckbookCategories, SetUpDiscountTerms};
    const unsigned page = request.Context.toUInt();
    if (page >= std::size(Pages))
        return;
    GLConfiguration.ReadFromDatabase(*db1);
    Pages[page]();
}

const ScreenEntered Entered{{.Loader = TLoader::LoadGLConfiguration,
                             .ScreenID = "GL80",
                             .Open = Open,
                             .Sample = {.Context = "1", .Modal = true},
                             .Needs = SeesBooks}};
} // namespace
