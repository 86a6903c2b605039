#pragma once

#include "screens/register/ScreenRegister.h"

#include <vector>

class TfrmBrevaneControlCenter;

// The pages of the Payroll and Accounting Manager. A command for any of them leaves the one that is shown.
enum class CenterPage { PayBill, Receivables, Payables, GeneralLedger, Any };

// A command of the Payroll and Accounting Manager's menu. What other screens and runs do is reached by its loader,
// which its own area enters into the screen register; until then the command is disabled. It gets
//     Key      the batch that is selected on the command's page; empty: none, or a command for any page
//     Context  as the command says
//     More     on the Pay / Bill page the batches that are checked out here; on the others the batch's type code,
//              status code and status
// and the manager reads its page again afterwards.
struct CenterCommand {
    using Own = void (TfrmBrevaneControlCenter::*)(const CenterCommand &command); // of the manager itself
    CenterCommand(const char *menu, const char *section, const char *caption, CenterPage page, TLoader loader,
                  const char *context = "", const char *right = nullptr)
        : Menu(menu), Section(section), Caption(caption), Page(page), Loader(loader), Context(context), Right(right)
    {
    }
    CenterCommand(const char *menu, const char *section, const char *caption, CenterPage page, Own run,
                  const char *context = "", const char *right = nullptr)
        : Menu(menu), Section(section), Caption(caption), Page(page), Run(run), Context(context), Right(right)
    {
    }

    const char *Menu, *Section, *Caption;
    CenterPage Page;
    TLoader Loader = TLoader::None;
    Own Run = nullptr;
    const char *Context;
    const char *Right; // without it the command is disabled
};
const std::vector<CenterCommand> &CenterCommands();
