#include "controls/fields/DateRange.h"
#include "controls/fields/JexCombo.h"
#include "foundation/user/User.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Dossier.h"
#include "support/AgencyTest.h"

class EvaluationList : public AgencyTest
{
protected:
    EvaluationList() : FPrinter(DossierHooks::PrintDossier) { User.IsPrintDossier = true; }
    ~EvaluationList() override
    {
        DossierHooks::PrintDossier = FPrinter;
        GlobalTamsinList.clear();
        User = {};
    }
    std::function<void(const DossierHooks::Request &)> FPrinter;
};

TEST_F(EvaluationList, PrintsTheSelectedAssignments)
{
    QStringList printed;
    Replace(DossierHooks::PrintDossier, [&](const DossierHooks::Request &request) {
        printed = QStringList(request.FormName) + request.Evaluations;
        GlobalTamsinList.clear();
    });
    OpenScreen(TLoader::PrintEmployeeSatisfactionOrAssignmentMerit, {.Context = "MERIT"});
    auto &list = dynamic_cast<TBaseViewGridForm &>(*g_wq.NewestForm());
    const auto choose = [&](const char *caption) {
        list.mnuMain->Click(list.mnuMain->MenuItemByCaption(caption, true));
    };
    dynamic_cast<TDateRange *>(Control(&list, "DateRange"))->SetRange(QDate(2000, 1, 1), QDate(2050, 1, 1));
    dynamic_cast<TJexCombo *>(Control(&list, "pdcbUser"))->SelectCode("*");
    list.mnuRefreshClick();
    SavePicture(&list, "evaluation-list");
    ASSERT_GT(list.viewGridSQL->GetRowCount(), 2);
    choose("selected");
    EXPECT_EQ(TakeMessages(), "Nothing selected for printing");
    list.viewGridSQL->SetCellText("Select", "1", 2);
    const QString assignment = list.viewGridSQL->CellText("Assignment ID", 2);
    choose("selected");
    EXPECT_EQ(printed, (QStringList{"frmPrepareMeritEvaluation", assignment}));
}
