#include "screens/bases/ListForm.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/StringGrid.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

namespace
{
class ListViewTest : public AgencyTest
{
protected:
    ListViewTest()
    {
        const QStringList one = db1->GetArrayString(
            "SELECT TOP 1 OA.ASSIGNMENT_ID, OA.EMPLOYEE_ID, OA.ORDER_ID, "
            "RTRIM(EM.First_Name) + ' ' + RTRIM(EM.Last_Name), RTRIM(CM.Customer_Name) FROM OrderAssignment OA "
            "JOIN EmployeeMaster EM ON EM.EMPLOYEE_ID = OA.EMPLOYEE_ID "
            "JOIN CustomerMaster CM ON CM.CUSTOMER_ID = OA.Customer_ID ORDER BY OA.ASSIGNMENT_ID");
        Assignment = one[0], Employee = one[1], Order = one[2], Name = one[3], Customer = one[4];
        for (TLoader loader : {TLoader::LoadAssignmentForm, TLoader::LoadEducationForm})
            RegisterScreen({.Loader = loader, .Open = [this](const TOpenRequest &request) { Opened = request; }});
    }
    TListForm *Open(const QString &key, TLoader loader)
    {
        OpenScreen(loader, {.Key = key});
        Serve();
        return static_cast<TListForm *>(g_wq.NewestForm());
    }
    QString Assignment, Employee, Order, Name, Customer;
    TOpenRequest Opened;
};
} // namespace

TEST_F(ListViewTest, ShowsTheAssignmentsOfAnEmployee)
{
    TListForm *list = Open(Employee, TLoader::LoadEmployeeAssignmentList);
    ASSERT_TRUE(list);
    EXPECT_EQ(list->Caption(), "Employee Assignments - " + Name);
    const int count = list->viewGridSQL->GetRowCount();
    EXPECT_GT(count, 0);
    EXPECT_EQ(list->StatusBar1->Text(), QString("%1 item%2 on file").arg(count).arg(count == 1 ? "" : "s"));
    EXPECT_EQ(list->viewGridSQL->Grid().Cell(10, 0), "In Processing");
    EXPECT_LT(list->height(), 350); // a short list is a low window
    EXPECT_EQ(Open(Employee, TLoader::LoadEmployeeAssignmentList), list);
    SavePicture(list, "employee-assignments");
    EXPECT_EQ(LayoutFaults(list), "");
    EXPECT_TRUE(list->viewGridSQL->SelectRow({"Assignment ID"}, {Assignment}));
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(Opened.Key, Assignment);
    EXPECT_FALSE(g_wq.FindForm<TListForm>());
}

TEST_F(ListViewTest, MakesANewEducation)
{
    TListForm *list = Open(Employee, TLoader::LoadEmployeeEducationList);
    EXPECT_EQ(list->popCommands->actions().size(), 0);
    list->chkKeepListOpen->SetChecked(true);
    Press(Qt::Key_F4);
    Serve();
    EXPECT_EQ(Opened.Key, "");
    EXPECT_EQ(Opened.Context, Employee);
    EXPECT_EQ(g_wq.FindForm<TListForm>(), list);
}

TEST_F(ListViewTest, ContextMenusOpenEveryKind)
{
    DoAssignmentPopup(Assignment, 3);
    Serve();
    EXPECT_EQ(g_wq.NewestForm()->Caption(), "Assignment Merit - " + Name + " at " + Customer);
    for (const int tag : {1, 2, 7, 8, 9})
        DoOrderPopup(Order, tag);
    for (TLoader loader :
         {TLoader::LoadEmployeeEducationList, TLoader::LoadEmployeePastEmployerList,
          TLoader::LoadEmployeeSatisfactionList, TLoader::LoadEmployeeTargetSkillList, TLoader::LoadEmployeeQuillonList,
          TLoader::LoadEmployeeTargetDOTList, TLoader::LoadEmployeeCareerOrderList, TLoader::LoadEmployeeMeritList,
          TLoader::LoadEmployeeCredentialList, TLoader::LoadEmployeeAssignmentRequirementsList})
        Open(Employee, loader);
    Open(Assignment, TLoader::LoadAssignmentSatisfactionList);
    EXPECT_EQ(g_wq.FindForm<TListForm>("Qualified Quillon - " + Name)->popCommands->actions().size(), 2);
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(g_wq.Forms().size(), 17u);
    EXPECT_TRUE(g_wq.FindForm<TListForm>("Order " + Order + " Assignment Requirements - " + Customer));
    EXPECT_TRUE(g_wq.FindForm<TListForm>("Past Orders - " + Customer));
}
