// What résumés are read by: the names of people, and which of the agency's skills the words of a résumé mean.
#include "admin/admin.h"
#include "controls/captions/LabelPassword.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/BForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QLineEdit>
#include <QListWidget>

namespace
{
template <class T> TScreenEntry Entry(TLoader loader)
{
    return {.Loader = loader,
            .ScreenID = "AD01",
            .Open = [](const TOpenRequest &) { OpenModalInQueue<T>([](auto &) {}); },
            .Sample = {.Key = {}, .Modal = true}};
}

// ---- Names

class TfrmResumeNames : public TBForm
{
public:
    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

private:
    enum class Mode { Browse, New, Edit };
    void SetMode(Mode mode);
    void List();
    void Save();
    void Delete();
    QString Type() const;

    Mode FMode = Mode::Browse;
    TJexCombo *pdcbType = Own<TJexCombo>("pdcbType");
    TJexxEdit *pdePrefix = Own<TJexxEdit>("pdePrefix"), *pdeName = Own<TJexxEdit>("pdeName");
    QListWidget *lbNames = Own<QListWidget>("lbNames");
    TJexButton *btnNew = Own<TJexButton>("btnNew"), *btnEdit = Own<TJexButton>("btnEdit"),
               *btnDelete = Own<TJexButton>("btnDelete"), *btnSave = Own<TJexButton>("btnSave"),
               *btnCancel = Own<TJexButton>("btnCancel"), *btnClose = Own<TJexButton>("btnClose");
};

constexpr std::pair<const char *, const char *> NameTypes[] = {
    {"First Names - Female", "FF"}, {"First Names - Male", "FM"}, {"Last Names", "LN"}, {"Address Words", "AD"}};

void TfrmResumeNames::Design()
{
    SetScreenID("AD01");
    SetCaption("Resume Names");
    resize(Scaled(460, this), Scaled(520, this));
    Page page(this);
    DesignTitle(page, *this);
    QStringList types;
    for (const auto &[caption, type] : NameTypes)
        types << caption;
    page.Add(pdcbType, "Types of Names").Items(types).NoClear().Width(200).NotSaved().OnChange([this] {
        List();
        pdePrefix->SetFocus();
    });
    page.Add(pdePrefix, "List Names Starting With").Length(50).Width(200).NotSaved().OnChange([this] { List(); });
    page.Add(lbNames);
    page.Add(pdeName, "Name").Length(50).Width(200).NotSaved();
    for (const TJexxEdit *field : {pdePrefix, pdeName}) { // names are kept in upper case
        QFont font = field->Box()->font();
        font.setCapitalization(QFont::AllUppercase);
        field->Box()->setFont(font);
    }
    On(lbNames, &QListWidget::currentRowChanged,
       [this] { pdeName->SetEditText(lbNames->currentItem() ? lbNames->currentItem()->text() : QString()); });
    On(lbNames, &QListWidget::itemDoubleClicked, [this] { SetMode(Mode::Edit); });
    Page &edit = page.Row();
    edit.Add(btnNew, "&New Item").OnClick([this] { SetMode(Mode::New); });
    edit.Add(btnEdit, "&Edit item").OnClick([this] { SetMode(Mode::Edit); });
    edit.Add(btnDelete, "&Delete Item").OnClick([this] { Delete(); });
    Page &buttons = page.Buttons();
    buttons.Add(btnSave, "&Save").OnClick([this] { Save(); });
    buttons.Add(btnCancel, "Cancel").OnClick([this] { SetMode(Mode::Browse); });
    buttons.Add(btnClose, "&Close").OnClick([this] { bExitClick(); });
}

void TfrmResumeNames::FormShow()
{
    TBForm::FormShow();
    pdcbType->SetItemIndex(0);
    SetMode(Mode::Browse);
    pdePrefix->SetFocus();
}

QString TfrmResumeNames::Type() const
{
    return NameTypes[std::max(0, pdcbType->GetItemIndex())].second;
}

void TfrmResumeNames::SetMode(Mode mode)
{
    FMode = mode;
    const bool browsing = mode == Mode::Browse, any = lbNames->currentItem();
    SetEnabled(pdcbType, browsing);
    SetEnabled(pdePrefix, browsing);
    SetEnabled(lbNames, browsing);
    SetEnabled(btnNew, browsing);
    SetEnabled(btnEdit, browsing && any);
    SetEnabled(btnDelete, browsing && any);
    SetEnabled(btnClose, browsing);
    SetEnabled(pdeName, !browsing);
    SetEnabled(btnSave, !browsing);
    SetEnabled(btnCancel, !browsing);
    pdeName->SetEditText(mode == Mode::New || !any ? QString() : lbNames->currentItem()->text());
    if (!browsing)
        pdeName->SetFocus();
}

void TfrmResumeNames::List()
{
    lbNames->clear();
    if (const QString prefix = pdePrefix->GetEditText(); !prefix.isEmpty())
        for (const TNamedRow &name : db1->Rows(Sql("SELECT Value, Key_ID FROM ResumeLex "
                                                   "WHERE Type = ? AND Value LIKE dbo.LikeText(?) + '%' ORDER BY Value",
                                                   Type(), prefix))) {
            auto *item = new QListWidgetItem(name.Text("Value"), lbNames);
            item->setData(Qt::UserRole, name.Text("Key_ID"));
        }
    lbNames->setCurrentRow(0);
    SetMode(Mode::Browse);
}

void TfrmResumeNames::Save()
{
    const QString name = pdeName->GetEditText().toUpper();
    if (name.isEmpty())
        return;
    if (FMode == Mode::New)
        db1->ExecuteCommand(Sql("INSERT INTO ResumeLex (Type, Value, Source) VALUES (?, ?, 'User')", Type(), name));
    else
        db1->ExecuteCommand(Sql("UPDATE ResumeLex SET Value = ? WHERE Key_ID = ?", name,
                                lbNames->currentItem()->data(Qt::UserRole).toInt()));
    ResumeNamesChanged();
    List();
    if (const auto found = lbNames->findItems(name, Qt::MatchFixedString); !found.isEmpty())
        lbNames->setCurrentItem(found.first());
}

void TfrmResumeNames::Delete()
{
    if (!lbNames->currentItem() || !Confirmed("Continue with delete?", mbNo))
        return;
    db1->ExecuteCommand(
        Sql("DELETE FROM ResumeLex WHERE Key_ID = ?", lbNames->currentItem()->data(Qt::UserRole).toInt()));
    ResumeNamesChanged();
    List();
}

void TfrmResumeNames::FormClose(TCloseAction &action)
{
    if (FMode != Mode::Browse) {
        SetMode(Mode::Browse);
        action = TCloseAction::None;
        return;
    }
    TBForm::FormClose(action);
}

void TfrmResumeNames::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool isEnter = IsEnter(key);
    if (FMode != Mode::Browse && (key == Qt::Key_F9 || (isEnter && pdeName->isAncestorOf(ActiveControl())))) {
        key = 0;
        return Save();
    }
    TBForm::FormKeyDown(key, shift);
}

// ---- Skills

class TfrmResumeEnhKeywords : public TBForm
{
public:
    void Design() override;
    void FormShow() override;

private:
    void Fill();
    void Accept();
    void Delete();
    void AcceptAllChanged();

    QListWidget *lbTentative = Own<QListWidget>("lbTentative"), *lbApproved = Own<QListWidget>("lbApproved");
    TJexCheckbox *cbOptimistic = Own<TJexCheckbox>("cbOptimistic");
    TJexButton *btnAccept = Own<TJexButton>("btnAccept"), *btnDelete = Own<TJexButton>("btnDelete"),
               *btnClose = Own<TJexButton>("btnClose");
};

void TfrmResumeEnhKeywords::Design()
{
    SetScreenID("AD01");
    SetCaption("Resume Skill Mappings");
    resize(Scaled(900, this), Scaled(560, this));
    Page page(this);
    DesignTitle(page, *this);
    Page &left = page.Column().Group(" Tentative (proposed) skill mappings "),
         &right = page.Column().Group(" Approved skill mappings ");
    left.Add(lbTentative);
    left.Add(btnAccept, "&Accept >>").OnClick([this] { Accept(); });
    right.Add(lbApproved);
    right.Add(btnDelete, "&Delete Mapping...").OnClick([this] { Delete(); });
    On(lbTentative, &QListWidget::itemDoubleClicked, [this] { Accept(); });
    Page &below = page.Row();
    below.Add(cbOptimistic, "Always Accept New Skill Mappings").CaptionRight().NotSaved().OnClick([this] {
        AcceptAllChanged();
    });
    auto explain = page.New<QLabel>(
        "lblExplain",
        "Tentative skill mappings are generated by end-users importing resumes in enhanced mode.  The tentative mappings will automatically be deleted (after 60 days) unless approved by an administrator, using this screen.\n"
        "If a mapping is incorrect or outdated, it can be deleted by an administrator.");
    explain->setWordWrap(true);
    page.Buttons().Add(btnClose, "&Close").OnClick([this] { bExitClick(); });
}

void TfrmResumeEnhKeywords::FormShow()
{
    TBForm::FormShow();
    cbOptimistic->SetStateWithNoEvent(db1->ConfigSysReadString(Setting::OptimisticSkillMapping) == u"Yes");
    Fill();
}

void TfrmResumeEnhKeywords::Fill()
{
    for (const auto &[list, status] : {std::pair(lbTentative, "T"), std::pair(lbApproved, "P")}) {
        const int row = list->currentRow();
        list->clear();
        for (const QStringList &mapping : db1->GetRows(Sql("EXECUTE Zembo_SKILL_MAP_SELECT ?", status))) {
            auto *item = new QListWidgetItem(mapping.mid(0, 3).join(" | "), list);
            item->setData(Qt::UserRole, mapping.mid(0, 2)); // a name may hold a bar itself
        }
        list->setCurrentRow(std::min(std::max(row, 0), list->count() - 1));
    }
    SetEnabled(btnAccept, lbTentative->count() > 0);
    SetEnabled(btnDelete, lbApproved->count() > 0);
}

void TfrmResumeEnhKeywords::Accept()
{
    const QListWidgetItem *item = lbTentative->currentItem();
    if (!item)
        return;
    const QStringList mapping = item->data(Qt::UserRole).toStringList();
    db1->ExecuteCommand(Sql("EXECUTE Zembo_SKILL_MAP_UPDATE ?, ?, 'P', ?", mapping[0], mapping[1], CurrentUserID));
    Fill();
}

void TfrmResumeEnhKeywords::Delete()
{
    const QListWidgetItem *item = lbApproved->currentItem();
    if (!item || !Confirmed("Are you sure you want to permanently delete this skill mapping?", mbNo))
        return;
    const QStringList mapping = item->data(Qt::UserRole).toStringList();
    db1->ExecuteCommand(Sql("EXECUTE Zembo_SKILL_MAP_DELETE ?, ?, 'P'", mapping[0], mapping[1]));
    Fill();
}

void TfrmResumeEnhKeywords::AcceptAllChanged()
{
    const bool all = cbOptimistic->GetChecked();
    Transaction transaction(*db1);
    db1->ExecuteCommand(Sql("UPDATE JexSysConfig SET ValueString = ? WHERE ConfigKey = ?", all ? "Yes" : "No",
                            Setting::OptimisticSkillMapping));
    if (all)
        db1->ExecuteCommand("UPDATE SKILLS_DAXTRA_SKILLS SET mapping_status = 'P' WHERE mapping_status = 'T'");
    transaction.Commit();
    Fill();
}

const ScreenEntered Entered[] = {{Entry<TfrmResumeNames>(TLoader::LoadResumeNames)},
                                 {Entry<TfrmResumeEnhKeywords>(TLoader::LoadResumeSkillMappings)}};
} // namespace
