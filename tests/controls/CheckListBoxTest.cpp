#include "controls/fields/JexCheckListBox.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/grids/ListBoxTabs.h"
#include "controls/layout/Page.h"
#include "support/ScreenTest.h"

namespace
{
class TfrmRights : public TForm
{
public:
    void Design() override
    {
        Page page(this);
        Page &boxes = page.Panel(panel);
        boxes.Add(ckPrint, "Print");
        boxes.Add(ckEdit, "Edit");
        boxes.Add(ckDelete, "Delete").Disabled();
        boxes.Add(ckOld, "Old").Hidden();
        page.Add(list);
        page.Add(fields);
    }

    QWidget *panel = Own<QWidget>("panel");
    TJexCheckbox *ckPrint = Own<TJexCheckbox>("ckPrint");
    TJexCheckbox *ckEdit = Own<TJexCheckbox>("ckEdit");
    TJexCheckbox *ckDelete = Own<TJexCheckbox>("ckDelete");
    TJexCheckbox *ckOld = Own<TJexCheckbox>("ckOld");
    TJexCheckListBox *list = Own<TJexCheckListBox>("list");
    TListBoxTabs *fields = Own<TListBoxTabs>("fields");
};

} // namespace

class CheckListBoxTest : public ScreenTest
{
};

TEST_F(CheckListBoxTest, StandsForTheFields)
{
    auto *form = MakeForm<TfrmRights>();
    form->ckPrint->SetLChecked(true);
    form->list->InitializeCheckboxObjects(form->panel);
    form->fields->addItems({"Bill Rate\t<<BillRate>>", "Assignment Master Pay Rate\t<<PayRate>>"});
    form->fields->SetTabsPix({120});
    form->Show();
    Serve();
    int exits = 0, clicks = 0;
    form->ckEdit->OnExit = [&] { ++exits; };
    form->list->OnClickCheck = [&] { ++clicks; };
    ASSERT_EQ(form->list->count(), 3);
    EXPECT_EQ(form->list->IndexOf("EDIT"), 1);
    EXPECT_EQ(form->list->IndexOf("Old"), -1);
    EXPECT_FALSE(Visible(form->ckPrint));

    form->list->setFocus();
    form->list->setCurrentRow(1);
    Press(Qt::Key_Space);
    EXPECT_TRUE(form->ckEdit->GetChecked());
    EXPECT_TRUE(form->ckEdit->GetDataValueChanged());
    EXPECT_EQ(form->list->CheckedItems(','), "Edit,Print");
    Press(Qt::Key_Return);
    EXPECT_FALSE(form->ckEdit->GetChecked());
    EXPECT_EQ(exits, 2);
    EXPECT_EQ(clicks, 2);

    const QRect disabled = form->list->visualItemRect(form->list->item(0));
    ClickAt(form->list->viewport(), disabled.topLeft() + QPoint(8, disabled.height() / 2));
    EXPECT_FALSE(form->ckDelete->GetChecked());
    form->ckDelete->SetLChecked(true);
    form->list->CheckboxesToListbox();
    EXPECT_EQ(form->list->CheckedCount(), 2);
    SavePicture(form, "CheckListBox");
}
