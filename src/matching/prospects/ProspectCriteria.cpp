#include "matching/prospects/ProspectCriteria.h"

#include "controls/captions/CustomLabels.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/MessageBox.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/lookups/CodeTree.h"
#include "screens/lookups/LookupSelection.h"
#include "screens/lookups/PostalCode.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/OwnFields.h"

#include <QHeaderView>
#include <QLabel>
#include <QListWidget>
#include <QTreeWidget>

namespace
{
struct TProspectCriterion {
    QString Key, Description, Condition, Value, Value2;
    int Group = 1; // 0: required
};

QString GroupText(int group)
{
    return group == 0 ? QString("Required") : QString("Group %1").arg(group);
}

bool LookUpPostalCode(TJexxEdit &code, QLabel *)
{
    const auto list = MakeDialog<TfrmPostalCode>();
    list->Initialize(code.GetEditText(), false);
    if (list->ShowModal() != mrOk)
        return false;
    code.SetEditText(list->Chosen("Postal Code"));
    return true;
}

bool LookUpTitle(TJexxEdit &title, QLabel *)
{
    LookupTitle(title);
    return true;
}

// How a criterion's value is entered.
struct TInput {
    const char *Keys, *Condition;
    const char *Codes = ""; // a drop-down list of these
    const char *Table = ""; // a typed code of these, with its column
    const char *Column = "";
    const char *Name = "";
    bool (*LookUp)(TJexxEdit &code, QLabel *description) = nullptr;
};
constexpr TInput Inputs[] = {
    {"1", "BEGINS", "", "IO_Skill", "Code", "Skill", LoadSkillLookUp},
    {"2", "BEGINS", "", "IO_IndustryCode", "Code", "SIC", LoadIndustryLookUp},
    {"3", "BEGINS", "", "IO_DOTCode", "DOT_Code", "DOT", LoadDOTLookUp},
    {"7", "BEGINS", "", "CodeGeoLocation", "PostalCode", "Postal", LookUpPostalCode},
    {"8", "BETWEEN", "", "CodeGeoLocation", "PostalCode", "Postal", LookUpPostalCode},
    {"4", "EQUAL TO", "IO_ServiceArea"},
    {"10", "EQUAL TO", "CONTACTEVENTMASTER"},
    {"12 22 23 44", "EQUAL TO", "CFG_USERPROFILE"},
    {"20", "EQUAL TO", "IO_DIVISIONLEVEL"},
    {"21", "EQUAL TO", "CFG_BRANCHPROFILE"},
    {"28", "EQUAL TO", "CodeGeoState"},
    {"41", "EQUAL TO", "JOBBILLCODE"},
    {"43", "EQUAL TO", "WCCODE"},
    {"48", "EQUAL TO", "CODESOURCECUSTOMER"},
    {"51", "EQUAL TO", "IO_MONTH"},
    {"11", "CONTAINS", "", "", "", "", LookUpTitle},
    {"24 25 26 40 42 45 46 47 49 50 52", "CONTAINS"},
    {"", "BEGINS"},
};

const TInput &InputOf(const QString &key)
{
    return *std::ranges::find_if(
        Inputs, [&](const TInput &input) { return !*input.Keys || QString(input.Keys).split(' ').contains(key); });
}

// Criteria that are fields of a screen bear the name that the agency has given these.
QString CaptionOf(const QString &description)
{
    struct Field {
        const char *Criterion, *Screen, *Name;
    };
    static constexpr Field fields[] = {{"Skill Code", "frmNewSkill", "pdeskillcode"},
                                       {"Service Area", "frmEmpMaster", "pdeServiceArea"},
                                       {"Contact Title", "frmContMaster", "pdeTitle"},
                                       {"Contact Owner", "frmContMaster", "pdcbUserOwner"},
                                       {"Division Level", "frmDivMaster", "pdcbSalesLevel"},
                                       {"Division Branch", "frmDivMaster", "pdcbBranch"},
                                       {"Division Service User", "frmDivMaster", "pdcbService"},
                                       {"Division Sales User", "frmDivMaster", "pdcbSales"},
                                       {"Customer User Defined 1", "frmCustMaster", "pdeUser1"},
                                       {"Customer User Defined 2", "frmCustMaster", "pdeUser2"},
                                       {"Customer User Defined 3", "frmCustMaster", "pdeUser3"},
                                       {"Contact User Defined 1", "frmContMaster", "pdeUser1"},
                                       {"Contact User Defined 2", "frmContMaster", "pdeUser2"},
                                       {"Contact User Defined 3", "frmContMaster", "pdeUser3"},
                                       {"Division User Defined 1", "frmDivMaster", "pdeUser1"},
                                       {"Division User Defined 2", "frmDivMaster", "pdeUser2"},
                                       {"Division User Defined 3", "frmDivMaster", "pdeUser3"},
                                       {"Order Client Job Title", "frmOrderMaster", "pdeClientJobTitle"},
                                       {"Order Billing Code", "frmOrderMaster", "pdeBillingCode"},
                                       {"Order Position Title", "frmOrderMaster", "pdePositionTitle"}};
    for (const Field &field : fields)
        if (description == QLatin1String(field.Criterion))
            if (const TCustomLabel *label = LabelList.InstanceLabel(field.Screen, field.Name);
                label && !label->IsColourOnly())
                return label->Caption;
    return OwnFieldName(QString(description).replace(" User Defined ", "_UD_"), description);
}

// ---- One criterion

class TFormTobrinCriteriaSingle : public TBaseOKCancelForm
{
public:
    explicit TFormTobrinCriteriaSingle(const TProspectCriterion &criterion) : Criterion(criterion)
    {
        SetScreenID("SO03");
        SetCaption("Tobrin Search - New List Selection Criteria");
        resize(Scaled(680, this), Scaled(460, this));
    }
    void Design() override;
    void FormShow() override;
    TProspectCriterion Criterion;

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    void Chosen(); // another criterion
    void ShowMeaning();
    bool Exists(const QString &code) const;
    const TInput &Input() const { return InputOf(FKeys.value(lvCriteria->currentRow())); }
    bool IsRange() const { return qstrcmp(Input().Condition, "BETWEEN") == 0; }

    QStringList FKeys;
    QListWidget *lvCriteria = Own<QListWidget>("lvCriteria");
    std::array<TJexRadioButton *, 4> FGroups;
    TJexCombo *pdcbValue = Own<TJexCombo>("pdcbValue");
    TJexxEdit *pdeValue1 = Own<TJexxEdit>("pdeValue1"), *pdeValue2 = Own<TJexxEdit>("pdeValue2");
    QLabel *lblMeaning = Own<QLabel>("lblMeaning");
};

void TFormTobrinCriteriaSingle::Design()
{
    Page page(Content());
    Page &left = page.Column(), &right = page.Column();
    left.Add(lvCriteria);
    lvCriteria->setMinimumHeight(Scaled(320, this));
    for (const TNamedRow &row :
         db1->Rows(QString("SELECT Description, USCriteriaKey FROM USCriteria%1 ORDER BY 1")
                       .arg(db1->ConfigSysYesNo(Setting::HideDOT) ? " WHERE USCriteriaKey <> 3" : ""))) {
        lvCriteria->addItem(CaptionOf(row.Text("Description")));
        FKeys << row.Text("USCriteriaKey");
    }
    On(lvCriteria, &QListWidget::currentRowChanged, [this] { Chosen(); });
    Page &groups = right.Group(" Grouping ");
    static constexpr const char *captions[] = {"&Required", "Optional Group &1", "Optional Group &2",
                                               "Optional Group &3"};
    for (std::size_t i = 0; i < FGroups.size(); ++i) {
        FGroups[i] = Own<TJexRadioButton>(("rbGroup" + QByteArray::number(int(i))).constData());
        groups.Add(FGroups[i], captions[i]).CaptionRight().InGroup(1).NotSaved();
    }
    Page &value = right.Group(" Value ");
    value.Add(pdcbValue).NotSaved().Required().Width(260);
    const auto lookUp = [this](TJexxEdit *value) {
        return [this, value] {
            if (Input().LookUp && Input().LookUp(*value, nullptr))
                ShowMeaning();
        };
    };
    value.Add(pdeValue1).NotSaved().Required().Length(50).Width(260).Lookup(lookUp(pdeValue1)).OnExit([this] {
        ShowMeaning();
    });
    value.Add(pdeValue2, "to").NotSaved().Required().Length(50).Width(260).Lookup(lookUp(pdeValue2)).OnExit([this] {
        ShowMeaning();
    });
    value.Add(lblMeaning);
    for (TJexPanel *field : std::initializer_list<TJexPanel *>{pdcbValue, pdeValue1, pdeValue2})
        field->A_IncludeWhenSave = true; // they are checked
}

void TFormTobrinCriteriaSingle::FormShow()
{
    TBaseOKCancelForm::FormShow();
    FGroups[std::size_t(std::clamp(Criterion.Group, 0, 3))]->SetStateWithNoEvent(true);
    lvCriteria->setCurrentRow(std::max(0, int(FKeys.indexOf(Criterion.Key))));
    if (*Input().Codes)
        LoadCombo(*pdcbValue, Criterion.Value);
    else
        pdeValue1->SetEditText(Criterion.Value);
    pdeValue2->SetEditText(Criterion.Value2);
    ShowMeaning();
    SetControlFocus(lvCriteria);
}

void TFormTobrinCriteriaSingle::Chosen()
{
    const TInput &input = Input();
    const QString caption = lvCriteria->currentItem()->text();
    pdcbValue->SetLabel(caption);
    pdeValue1->SetLabel(caption);
    pdeValue1->Clear();
    pdeValue2->Clear();
    SetVisible(pdcbValue, *input.Codes);
    SetVisible(pdeValue1, !*input.Codes);
    SetVisible(pdeValue2, IsRange());
    pdeValue1->setlookup(input.LookUp != nullptr);
    if (*input.Codes) {
        pdcbValue->ClearItemIndex();
        pdcbValue->SetCodes(input.Codes, ioCodeDescription);
        pdcbValue->FillCombo();
    }
    ShowMeaning();
}

// What a typed code stands for.
void TFormTobrinCriteriaSingle::ShowMeaning()
{
    const TInput &input = Input();
    const QString code = (IsRange() && !pdeValue2->GetEditText().isEmpty() ? pdeValue2 : pdeValue1)->GetEditText();
    QString meaning;
    if (*input.Table && !code.isEmpty())
        meaning = qstrcmp(input.Name, "Postal") == 0
                      ? db1->GetArrayString(Sql("SELECT TOP 1 RTRIM(L.City) + ' / ' + L.StateCode, C.Description, "
                                                "F.Description FROM CodeGeoLocation L "
                                                "LEFT JOIN CodeGeoCountry C ON C.Code = L.Country "
                                                "LEFT JOIN CodeFIPS F ON F.Code = L.County WHERE L.PostalCode = ? "
                                                "ORDER BY L.GeoLocationKey DESC",
                                                code))
                            .join('\n')
                      : db1->ExecuteCommand(Sql("SELECT ? FROM ? WHERE ? = ?",
                                                SqlName(qstrcmp(input.Name, "DOT") == 0 ? "DOT_Title" : "Description"),
                                                SqlName(input.Table), SqlName(input.Column), code));
    lblMeaning->setText(meaning);
}

bool TFormTobrinCriteriaSingle::Exists(const QString &code) const
{
    const TInput &input = Input();
    return !*input.Table || db1->DoesTableRowExist(input.Table, Sql("? = ?", SqlName(input.Column), code));
}

bool TFormTobrinCriteriaSingle::MayBeSaved()
{
    if (*Input().Codes)
        return true;
    for (TJexxEdit *field : {pdeValue1, pdeValue2}) {
        if (!Visible(field) || Exists(field->GetEditText()))
            continue;
        ShowMessageBox(
            {.Text =
                 QString(
                     "Invalid %1 Code.  Please use the lookup feature to select\na valid code, or enter a valid code.")
                     .arg(Input().Name),
             .Type = TMsgType::Error});
        SetControlFocus(field);
        return false;
    }
    return true;
}

bool TFormTobrinCriteriaSingle::Save()
{
    const TInput &input = Input();
    Criterion = {.Key = FKeys.value(lvCriteria->currentRow()),
                 .Description = lvCriteria->currentItem()->text(),
                 .Condition = input.Condition,
                 .Value = *input.Codes ? pdcbValue->GetCDCode() : pdeValue1->GetEditText().toUpper(),
                 .Value2 = IsRange() ? pdeValue2->GetEditText().toUpper() : QString(),
                 .Group = int(std::ranges::find_if(FGroups, [](const auto *one) { return one->GetChecked(); }) -
                              FGroups.begin())};
    if (IsRange() && Criterion.Value2 < Criterion.Value) // "between 62 and 61" means the same
        std::swap(Criterion.Value, Criterion.Value2);
    return true;
}

// ---- All criteria of a list

class TFormTobrinCriteria : public TBaseOKCancelForm
{
public:
    explicit TFormTobrinCriteria(const QString &list) : USListKey(list)
    {
        SetScreenID("SO02");
        SetTitle(list == u"NEW" ? "Tobrin Criteria" : "Tobrin - List Criteria");
        resize(Scaled(760, this), Scaled(520, this));
        CheckForChanges();
        mnuMain->Insert(2, "New Criteria", 0, [this] { Edit(-1); });
        FEdit = mnuMain->Insert(3, "Edit Criteria", 0, [this] { Edit(Row()); });
        FDelete = mnuMain->Insert(4, "Delete Criteria", 0, [this] { Delete(); });
    }
    void Design() override;
    void FormShow() override;
    bool ChangesMade() override { return FChanged || TBaseOKCancelForm::ChangesMade(); }
    QString USListKey;

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    int Row() const { return lvCriteriaList->indexOfTopLevelItem(lvCriteriaList->currentItem()); }
    void Edit(int row); // -1: a new one
    void Delete();
    void ShowCriteria(int selected);
    bool FChanged = false;
    QList<TProspectCriterion> FCriteria;
    QTreeWidget *lvCriteriaList = Own<QTreeWidget>("lvCriteriaList");
    TJexxEdit *pdedListName = Own<TJexxEdit>("pdedListName");
    TJexCombo *pdcbUserOwner = Own<TJexCombo>("pdcbUserOwner");
    TJexCheckbox *cbExpand = Own<TJexCheckbox>("cbExpand"), *cbMerge = Own<TJexCheckbox>("cbMerge"),
                 *cbPublic = Own<TJexCheckbox>("cbPublic");
    TMenuItem *FEdit, *FDelete;
};

void TFormTobrinCriteria::Design()
{
    Page page(Content());
    Page &options = page.Group(" Options ");
    options.Add(pdedListName, "List Name").Length(50).Required();
    options.Add(pdcbUserOwner, "List Owner").Codes("CFG_USERPROFILE").Required().Width(260);
    options.Add(cbExpand, "Expand list to all possible names").CaptionRight();
    options.Add(cbMerge, "Combine with my existing list").CaptionRight();
    options.Add(cbPublic, "Make visible to everyone").CaptionRight();
    page.Add(lvCriteriaList);
    lvCriteriaList->setHeaderLabels({"Description", "Condition", "Condition Value", "Condition Value 2", "Grouping"});
    lvCriteriaList->setRootIsDecorated(false);
    lvCriteriaList->setAlternatingRowColors(true);
    lvCriteriaList->header()->setSectionResizeMode(QHeaderView::ResizeToContents);
    lvCriteriaList->header()->setSectionResizeMode(0, QHeaderView::Interactive);
    lvCriteriaList->setColumnWidth(0, Scaled(180, this));
    On(lvCriteriaList, &QTreeWidget::itemActivated, [this] { Edit(Row()); });
}

void TFormTobrinCriteria::FormShow()
{
    TBaseOKCancelForm::FormShow();
    if (USListKey == u"NEW") {
        pdedListName->SetEditText("New Tobrin List");
        pdcbUserOwner->SelectCode(db1->FUserName);
    } else {
        const TNamedRow list = ReadShown(Sql("EXECUTE USCriteriaGetGeneral ?", USListKey.toInt()));
        ReadShown(Sql("SELECT dbo.Joined((SELECT C.Description + ' ' + L.ConditionValue + ' ' + "
                      "ISNULL(L.ConditionValue2, '') + '(' + CONVERT(nvarchar(3), L.Grouping) + ') ' "
                      "FROM USListCriteria L JOIN USCriteria C ON C.USCriteriaKey = L.USCriteriaKey "
                      "WHERE L.USListKey = ? ORDER BY L.Grouping, C.Description, L.ConditionValue "
                      "FOR XML PATH(''))) AS Criteria",
                      USListKey.toInt()));
        pdedListName->SetEditText(list.Text("ListName"));
        LoadCombo(*pdcbUserOwner, list.Text("UserOwner"));
        cbPublic->SetStateWithNoEvent(list.Flag("IsPublic"));
        cbExpand->SetStateWithNoEvent(list.Flag("IsExpanded"));
        cbMerge->SetStateWithNoEvent(list.Flag("IsMerge"));
        for (const TNamedRow &row : db1->Rows(Sql("EXECUTE USCriteriaGetColumns ?", USListKey.toInt())))
            FCriteria.append({.Key = row.Text("USCriteriaKey"),
                              .Description = CaptionOf(row.Text("Description")),
                              .Condition = row.Text("Condition"),
                              .Value = row.Text("ConditionValue"),
                              .Value2 = row.Text("ConditionValue2"),
                              .Group = int(row.Number("Grouping"))});
    }
    ClearChanges(this);
    ShowCriteria(0);
    SetControlFocus(pdedListName);
}

void TFormTobrinCriteria::ShowCriteria(int selected)
{
    lvCriteriaList->clear();
    for (const TProspectCriterion &one : FCriteria)
        new QTreeWidgetItem(lvCriteriaList,
                            {one.Description, one.Condition, one.Value, one.Value2, GroupText(one.Group)});
    lvCriteriaList->setCurrentItem(
        lvCriteriaList->topLevelItem(std::min(selected, lvCriteriaList->topLevelItemCount() - 1)));
    FEdit->SetEnabled(!FCriteria.isEmpty());
    FDelete->SetEnabled(!FCriteria.isEmpty());
}

void TFormTobrinCriteria::Edit(int row)
{
    if (g_wq.NewWindow() < 0)
        return;
    const auto editor = MakeDialog<TFormTobrinCriteriaSingle>(FCriteria.value(row));
    if (editor->ShowModal() != mrOk)
        return;
    if (row >= 0)
        FCriteria.removeAt(row);
    const auto place = std::ranges::upper_bound(FCriteria, editor->Criterion.Group, {}, &TProspectCriterion::Group);
    const int at = int(place - FCriteria.begin());
    FCriteria.insert(at, editor->Criterion);
    FChanged = true;
    ShowCriteria(at);
}

void TFormTobrinCriteria::Delete()
{
    const int row = Row();
    FCriteria.removeAt(row);
    FChanged = true;
    ShowCriteria(row);
}

bool TFormTobrinCriteria::MayBeSaved()
{
    if (std::ranges::any_of(FCriteria, [](const auto &one) { return one.Group == 0; }))
        return true;
    ShowMessageBox({.Text = "At least one item must be in the required group.\n\nPlease update your criteria.",
                    .Type = TMsgType::Warning});
    return false;
}

bool TFormTobrinCriteria::Save()
{
    const QString key = USListKey == u"NEW" ? db1->ExecuteCommand("EXECUTE USListMaintain 'NEW'") : USListKey;
    const int list = key.toInt();
    db1->ExecuteCommand(Sql("UPDATE USList SET ListName = ?, IsPublic = ?, IsExpanded = ?, IsMerge = ?, UserOwner = ? "
                            "WHERE USListKey = ?",
                            pdedListName->GetEditText(), cbPublic->GetChecked(), cbExpand->GetChecked(),
                            cbMerge->GetChecked(), OrNull(pdcbUserOwner->GetCDCode()), list));
    db1->ExecuteDeleteCommand(Sql("DELETE FROM USListCriteria WHERE USListKey = ?", list));
    for (const TProspectCriterion &one : FCriteria)
        db1->ExecuteCommand(SqlInsert("USListCriteria", {{"USListKey", list},
                                                         {"USCriteriaKey", one.Key.toInt()},
                                                         {"Grouping", one.Group},
                                                         {"Condition", one.Condition},
                                                         {"ConditionValue", one.Value},
                                                         {"ConditionValue2", one.Value2}}));
    db1->Assign(USListKey, key);
    return true;
}
} // namespace

std::optional<QString> EditTobrinCriteria(const QString &list)
{
    if (g_wq.NewWindow() < 0)
        return std::nullopt;
    const auto dialog = MakeDialog<TFormTobrinCriteria>(list.isEmpty() ? "NEW" : list);
    return dialog->ShowModal() == mrOk ? std::optional(dialog->USListKey) : std::nullopt;
}
