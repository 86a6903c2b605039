#include "controls/fields/JexxMemo.h"
#include "controls/grids/JexGridSQL.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/User.h"
#include "history/FieldPicker.h"
#include "history/MergeFields.h"
#include "history/TravelDirections.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "support/AgencyTest.h"

#include <QListWidget>

namespace
{
class Templates : public AgencyTest
{
protected:
    ~Templates() override { User = {}; }
};
} // namespace

TEST_F(Templates, TemplatesAreAddedReplacedAndDeleted)
{
    const auto names = [] { return db1->GetOneColumn("SELECT DescriptionShort FROM HistoryTemplate ORDER BY 1", 1); };
    const QStringList before = names();
    WhenModal([&](TForm &form) {
        auto &templates = dynamic_cast<TBaseOKCancelForm &>(form);
        const auto choose = [&](const char *caption) {
            templates.mnuMain->Click(templates.mnuMain->MenuItemByCaption(caption));
        };
        SavePicture(&templates, "history-templates");
        EXPECT_EQ(LayoutFaults(&templates), "");
        choose("add");
        Type(&templates, "htDescription", "Left a message");
        Type(&templates, "htMemo", "Hello ");
        WhenModal([](TForm &picker) {
            auto *fields = picker.findChild<QListWidget *>();
            SavePicture(&picker, "field-picker");
            QString all;
            for (int i = 0; i < fields->count(); ++i)
                all += "$$$" + fields->item(i)->text().section('\t', 1) + "$$$";
            FillMergeFields(all, ctEmployee, "00000004");
            EXPECT_FALSE(all.contains("$$$")) << all.section("$$$", 1, 1).toStdString(); // each is a field
            fields->setCurrentItem(fields->findItems("Employee Master First Name", Qt::MatchStartsWith).value(0));
            Press(Qt::Key_Return);
        });
        Click(&templates, "btnInsert");
        Answer(mrYes); // takes the place of the one with this name
        templates.bSaveClick();
        EXPECT_EQ(names(), before);
        EXPECT_EQ(db1->ExecuteCommand("SELECT TemplateText FROM HistoryTemplate "
                                      "WHERE DescriptionShort = 'Left a message'"),
                  "Hello $$$EmployeeFirstName$$$");
        Answer(mrYes);
        choose("delete");
        EXPECT_EQ(names().size(), before.size() - 1);
        EXPECT_FALSE(names().contains("Left a message"));
        templates.SetModalResult(mrCancel);
    });
    OpenScreen(TLoader::ShowHistoryTemplateForm);
}

TEST_F(Templates, AClickOnAnotherOneOverwritesNoColleaguesChange)
{
    WhenModal([this](TForm &templates) {
        const auto *memo = templates.Find<TJexxMemo>("htMemo");
        auto *list = templates.Find<TJexGridSQL>("JexGridSQL1");
        const QString key = list->CellText("TemplateKey");
        const auto stored = [&] {
            return db1->ExecuteCommand("SELECT TemplateText FROM HistoryTemplate WHERE TemplateKey = " + key);
        };
        Type(&templates, "htMemo", "Mine");
        db1->ExecuteCommand("UPDATE HistoryTemplate SET TemplateText = 'Hers' WHERE TemplateKey = " + key);
        Answer(mrYes); // save it
        list->SetRow(2);
        EXPECT_EQ(stored(), "Hers");
        EXPECT_EQ(memo->GetMemoText(), "Mine");
        EXPECT_EQ(list->CellText("TemplateKey"), key) << "the one that is shown below";
        Press(Qt::Key_F9);
        EXPECT_EQ(stored(), "Mine") << "the user has seen it";
        templates.SetModalResult(mrCancel);
    });
    OpenScreen(TLoader::ShowHistoryTemplateForm);
}

TEST_F(Templates, WayToWorkNeedsBothAddresses)
{
    db1->ExecuteCommand("UPDATE EmployeeMaster SET ResidenceAddress1 = '1 Main St & Elm', ResidenceCity = 'Salem' "
                        "WHERE Employee_ID = '00000004'");
    const QString division = db1->ExecuteCommand("SELECT MIN(Division_ID) FROM DivisionMaster");
    MapQuestURL.clear();
    EXPECT_TRUE(WayToWork("00000004", division).Problem.contains("Internet\\MapURL"));
    MapQuestURL = "https://maps.example.com/?a={from}&b={to}";
    EXPECT_TRUE(WayToWork("00000004", division)
                    .Link.startsWith("https://maps.example.com/?a=1%20Main%20St%20%26%20Elm%2C%20Salem"));
    EXPECT_FALSE(WayToWork("none", division).Problem.isEmpty());
    MapQuestURL = "https://maps.example.com";
    EXPECT_TRUE(
        WayToWork("00000004", division)
            .Link.startsWith("https://maps.example.com/directions/main.adp?go=1&1a=1+Main+St+%26+Elm&1c=Salem&1s="));
    EXPECT_TRUE(WayToContact(db1->ExecuteCommand("SELECT MIN(Contact_ID) FROM ContactMaster")).Problem.isEmpty());
    MapQuestURL.clear();
}
