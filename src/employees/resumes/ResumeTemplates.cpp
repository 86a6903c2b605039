// "Manage Resume Templates": their list.
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Style.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"

namespace
{
class TfrmListResumeTemplates : public TBaseViewGridForm
{
public:
    TfrmListResumeTemplates()
    {
        SetScreenID("RE03");
        SetTitle("Manage Resume Templates");
        resize(Scaled(560, this), Scaled(420, this));
        FRefreshMenuItem->SetVisible(false);
        FSelectMenuItem->SetCaption("Edit template");
        const int below = mnuMain->IndexOf(FSelectMenuItem);
        mnuMain->Insert(below, "New template", 0, [this] { Edit({}); });
        FDelete = mnuMain->Insert(below + 2, "Delete template", 0, [this] { Delete(); });
        viewGridSQL->SetJexSQLProcedure("GRID_LIST_RESUME_TEMPLATES");
    }
    void FormShow() override
    {
        TBaseViewGridForm::FormShow();
        viewGridSQL->RefreshSQL();
        EnableDisable();
    }
    void EnableDisable() override
    {
        TBaseViewGridForm::EnableDisable();
        FDelete->SetEnabled(viewGridSQL->GetRowCount() > 0 && HereIAm1->MayDelete());
    }
    void mnuSelectClick() override
    {
        if (viewGridSQL->GetRow() > 0)
            Edit(viewGridSQL->CellText("Code"));
    }

private:
    void Edit(const QString &code)
    {
        const auto codes = [] { return db1->GetOneColumn("SELECT Code FROM CodeResumeTemplate", 1); };
        const QStringList before = codes();
        viewGridSQL->SaveCurrentRow({"Code"});
        OpenScreen(TLoader::LoadResumeTemplateForm, {.Key = code, .Modal = true});
        viewGridSQL->RefreshSQL();
        for (const QString &added : codes())
            if (!before.contains(added))
                viewGridSQL->SelectRow({"Code"}, {added});
        EnableDisable();
    }
    void Delete()
    {
        const QString code = viewGridSQL->CellText("Code");
        if (!Confirmed(QString("Delete resume template \"%1\" ?").arg(code), mbNo))
            return;
        Act(*viewGridSQL, [&] {
            db1->ExecuteCommand(Sql("DELETE FROM CodeResumeTemplate WHERE Code = ?", code));
            db1->ExecuteCommand(Sql("EXECUTE RESUME_TEMPLATE_STORE '', ?", "RESUME:" + code));
            db1->ExecuteCommand("UPDATE CodeResumeTemplate SET IsDefault = 1 " // the only one that is left
                                "WHERE IsDefault = 0 AND (SELECT COUNT(*) FROM CodeResumeTemplate) = 1");
        });
        viewGridSQL->RefreshSQL();
        EnableDisable();
    }
    TMenuItem *FDelete;
};

const ScreenEntered Entered{
    {.Loader = TLoader::LoadResumeTemplateList,
     .ScreenID = "RE03",
     .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmListResumeTemplates>([](auto &) {}); },
     .Sample = {.Key = {}, .Modal = true}}};
} // namespace
