#include "controls/fields/JexCombo.h"

#include "controls/Hooks.h"
#include "controls/captions/JexCustomLabel.h"
#include "controls/fields/JexComboControl.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Handler.h"

#include <QKeyEvent>
#include <QLineEdit>

std::map<QString, QStringList> IOS;

namespace
{
constexpr int ChooseHint = 41, ChooseWithF2Hint = 2;
constexpr char CustomItems[] = "CUSTOMITEMS"; // the lookup table of a field whose items the screen gives

bool Same(const QString &a, const QString &b)
{
    return a.compare(b, Qt::CaseInsensitive) == 0;
}

// Where the code ends: at " -", else at the first blank.
int SeparatorOf(const QString &item)
{
    const int dash = int(item.indexOf(QLatin1String(" -")));
    return dash >= 0 ? dash : int(item.indexOf(' '));
}
} // namespace

TJexCombo::TJexCombo(QWidget *parent) : TJexPanel(JexComboType, parent), FBox(new TJexComboControl(this))
{
    StatusMsgNumber = ChooseHint;
    SetBox(FBox, 220);
    On(FBox, &QComboBox::activated, [this](int index) {
        SetItemIndex(index); // for the kinds of fields that do more
        Fire(BoxOnChange);
        Fire(FOnClick);
    });
}

void TJexCombo::Loaded()
{
    TJexPanel::Loaded();
    if (!FBox->isEditable() && StatusMsgNumber == ChooseWithF2Hint && LookupTableName().isEmpty())
        StatusMsgNumber = ChooseHint;
}

void TJexCombo::SetRequired(bool required)
{
    TJexPanel::SetRequired(required);
    AllowClear = !required;
}

void TJexCombo::SetBoxIsReadOnly(bool readOnly)
{
    TJexPanel::SetBoxIsReadOnly(readOnly);
    SetEn(true); // a box that cannot be changed is switched off
}

// --- List ---

void TJexCombo::SetCodes(const QString &table, TJexIOTable shownAs)
{
    SetLookupTableName(table);
    A_JexLookupType = shownAs;
    StatusMsgNumber = ChooseWithF2Hint;
}

void TJexCombo::ReplaceItems(const QStringList &items, const QList<QVariant> &data)
{
    std::vector<std::pair<QString, QVariant>> entries;
    for (int i = 0; i < items.size(); ++i)
        entries.emplace_back(items[i], data.value(i));
    if (FSorted) {
        std::stable_sort(entries.begin(), entries.end(), [](const auto &a, const auto &b) {
            return a.first.compare(b.first, Qt::CaseInsensitive) < 0;
        });
        entries.erase(std::unique(entries.begin(), entries.end(),
                                  [](const auto &a, const auto &b) { return Same(a.first, b.first); }),
                      entries.end());
    }
    FIsWholeTable = false;
    FBox->clear();
    for (const auto &[text, value] : entries)
        FBox->addItem(text, value);
    FBox->setCurrentIndex(-1);
}

void TJexCombo::SetItems(const QStringList &items)
{
    if (LookupTableName().isEmpty())
        SetLookupTableName(CustomItems);
    ReplaceItems(items);
}

QStringList TJexCombo::GetItems() const
{
    QStringList items;
    for (int i = 0; i < FBox->count(); ++i)
        items << FBox->itemText(i);
    return items;
}

int TJexCombo::Count() const
{
    return FBox->count();
}

void TJexCombo::AddItem(const QString &text, int position, const QVariant &data)
{
    const int selected = GetItemIndex();
    if (IndexOfCode(text) >= 0)
        return;
    FIsWholeTable = false;
    FBox->insertItem(position, text.trimmed(), data);
    if (selected < 0)
        FBox->setCurrentIndex(-1);
}

void TJexCombo::Clear()
{
    FBox->clear();
    FBox->clearEditText();
}

void TJexCombo::SetStyleDropDown(bool typed)
{
    FBox->setEditable(typed);
    if (typed) {
        FBox->setInsertPolicy(QComboBox::NoInsert);
        FBox->lineEdit()->setFrame(false);
        Watch(FBox->lineEdit());
    }
}

void TJexCombo::SetDropDownWidth(int width)
{
    FBox->DropDownWidth = width;
}

void TJexCombo::FillComboCommand(const QString &statement)
{
    ReplaceItems(db1->GetOneColumn(statement, 1));
    if (Count() == 0)
        return;
    if (Required())
        SelectItem(FBox->itemText(0));
    else
        ClearItemIndex();
}

// --- Value ---

QString TJexCombo::GetEditText() const
{
    return FBox->currentText().trimmed();
}

QString TJexCombo::CodeOrDescription(const QString &item, bool wantDescription) const
{
    const QString text = item.isEmpty() ? GetEditText() : item.trimmed();
    const int separator = SeparatorOf(text);
    if (separator < 0)
        return text;
    return wantDescription ? text.mid(separator + 2).trimmed() : text.left(separator);
}

QString TJexCombo::GetCDCode() const
{
    return CodeOrDescription({}, false);
}

// A list of descriptions keeps the code behind each.
QString TJexCombo::CodeOfItem(int index) const
{
    const QVariant code = FBox->itemData(index);
    return A_JexLookupType == ioDescription && code.isValid() ? code.toString()
                                                              : CodeOrDescription(FBox->itemText(index), false);
}

QString TJexCombo::GetSQLText() const
{
    QString value = GetEditText();
    if (A_JexLookupType == ioDescription) {
        const QVariant code = FBox->currentData();
        if (code.isValid() && !value.isEmpty())
            value = code.toString();
    } else if (A_JexLookupType != ioNone && A_JexLookupType != ioCode) {
        value = GetCDCode();
    }
    if (value.isEmpty())
        return QStringLiteral("NULL");
    return A_JexNumeric ? NumericSQLText(value) : QuotedStr(value);
}

bool TJexCombo::CheckChange() const
{
    return FBox->currentText() != FOrigText;
}

int TJexCombo::GetItemIndex() const
{
    return FBox->currentIndex();
}

void TJexCombo::SetItemIndex(int index)
{
    if (index >= 0 || AllowClear)
        FBox->setCurrentIndex(index);
}

void TJexCombo::ClearItemIndex()
{
    const bool allowed = std::exchange(AllowClear, true);
    SetItemIndex(-1);
    AllowClear = allowed;
}

// The item that reads like the text, or whose code it is.
int TJexCombo::IndexOfText(const QString &text, bool filingStatusToo) const
{
    const int whole = FBox->findText(text, Qt::MatchFixedString);
    const bool byCode =
        A_JexLookupType == ioCodeDescription || (filingStatusToo && A_JexLookupType == ioFilingStatusDescription);
    if (whole >= 0 || !byCode || text.trimmed().isEmpty())
        return whole;
    return FBox->findText(text.trimmed() + " - ", Qt::MatchStartsWith);
}

void TJexCombo::SetEditText(const QString &text)
{
    if (!TakesInput())
        return;
    const int before = GetItemIndex(), found = IndexOfText(text, false);
    SetItemIndex(found);
    if (found < 0 && FBox->isEditable())
        FBox->setEditText(text);
    if (found < 0 && GetItemIndex() != before)
        Chosen();
}

void TJexCombo::SetLEditText(const QString &text)
{
    const int found = IndexOfText(text, true);
    found < 0 ? ClearItemIndex() : SetItemIndex(found);
    if (found < 0 && FBox->isEditable())
        FBox->setEditText(text);
    FOrigText = FBox->currentText();
}

void TJexCombo::LoadNoRecord()
{
    FDefaultItemIndex < 0 ? ClearItemIndex() : SetItemIndex(FDefaultItemIndex);
    FOrigText = FBox->currentText();
}

int TJexCombo::IndexOfCode(const QString &code) const
{
    if (code.trimmed().isEmpty() || A_JexLookupType == ioNone)
        return -1;
    const QString wanted = CodeOrDescription(code, false);
    for (int i = 0; i < FBox->count(); ++i) {
        const QString own = CodeOfItem(i);
        if (Same(own, wanted) || (A_JexNumeric && JexStrToInt(own) == JexStrToInt(wanted)))
            return i;
    }
    return -1;
}

int TJexCombo::IndexOfDescription(const QString &description) const
{
    if (description.trimmed().isEmpty() || (A_JexLookupType != ioDescription && A_JexLookupType != ioCodeDescription))
        return -1;
    for (int i = 0; i < FBox->count(); ++i) {
        const QString item = FBox->itemText(i);
        if (Same(A_JexLookupType == ioDescription ? item.trimmed() : CodeOrDescription(item, true),
                 description.trimmed()))
            return i;
    }
    return -1;
}

void TJexCombo::SelectItem(const QString &text)
{
    const int found = FBox->findText(text, Qt::MatchFixedString);
    found < 0 ? ClearItemIndex() : SetItemIndex(found);
}

void TJexCombo::SelectCode(const QString &code)
{
    const int found = IndexOfCode(code);
    found < 0 ? ClearItemIndex() : SetItemIndex(found);
}

void TJexCombo::LoadCode(const QString &code)
{
    SelectCode(code);
    FOrigText = FBox->currentText();
}

void TJexCombo::SelectDescription(const QString &description)
{
    const int found = IndexOfDescription(description);
    found < 0 ? ClearItemIndex() : SetItemIndex(found);
}

QString TJexCombo::DefaultDescription() const
{
    TJexDatabase *database = Database() ? Database() : db1;
    return database->ExecuteCommand("SELECT Description FROM " + SqlName(LookupTableName()).Text() +
                                    " WHERE IsDefault = 1");
}

void TJexCombo::SelectDefault()
{
    SelectDescription(DefaultDescription());
    if (GetItemIndex() < 0 && Count() == 1)
        SetItemIndex(0);
}

void TJexCombo::SelectComboBoxItem(const QString &beginning)
{
    SetItemIndex(beginning.isEmpty() ? -1 : FBox->findText(beginning, Qt::MatchStartsWith));
}

// --- Special lists ---

void TJexCombo::GetVendorPaymentAddresses(const QString &vendor)
{
    QStringList items;
    QList<QVariant> ids;
    for (const TNamedRow &row :
         db1->Rows(Sql("SELECT Description, address_id FROM Address WHERE Vendor_ID = ?", vendor))) {
        items << row.Text("Description");
        ids << JexStrToInt(row.Text("address_id"));
    }
    ReplaceItems(items, ids);
}

QString TJexCombo::CurrentVendorPaymentAddressID() const
{
    if (GetItemIndex() < 0)
        throw Exception(QStringLiteral("No payment address is selected."));
    return FBox->currentData().toString();
}

void TJexCombo::SelectVendorPaymentAddressID(const QString &id)
{
    SetItemIndex(FBox->findData(JexStrToInt(id)));
}

void TJexCombo::Restore(const QString &code, const QString &loadedText, bool firstWhenGone)
{
    SelectCode(code);
    if (GetItemIndex() < 0 && Count() > 0 && firstWhenGone)
        LoadCode(FBox->itemText(0));
    else
        FOrigText = loadedText; // what had been changed before still counts as changed
}

void TJexCombo::DepartmentsForCorporation(const QString &corporation)
{
    const QString loaded = FOrigText, code = GetCDCode();
    try {
        const int number = corporation.trimmed().isEmpty() ? -1 : JexStrToInt(corporation);
        const auto rows = db1->GetRows(
            Sql("SELECT DISTINCT dbo.fmt_department( D.department ), D.description FROM GL_CORPORATION C "
                "JOIN PR_TAX_GROUP P ON (C.corporation = P.corporation) "
                "JOIN CFG_BRANCHPROFILE B ON (P.prtaxgroupkey = B.prtaxgroupkey) "
                "JOIN GL_DEPARTMENT D ON (B.department = D.department) WHERE C.corporation = ? ORDER BY 1 ",
                number));
        QStringList items;
        for (const QStringList &row : rows)
            items << row[0] + " - " + row[1];
        ReplaceItems(items);
    } catch (...) {
        Restore(code, loaded, true);
        throw;
    }
    Restore(code, loaded, true);
}

void TJexCombo::BranchesForTaxGroup(const QString &taxGroup)
{
    const QString loaded = FOrigText, code = GetCDCode();
    try {
        FillCombo();
        QString statement = Sql("SELECT branch_id FROM CFG_BRANCHPROFILE WHERE PRTaxGroupKey = ?", taxGroup);
        if (db1->UsingBranchSecurity())
            statement += " AND branch_id IN (SELECT BranchKey FROM SecurityFilterUserBranches)";
        const QStringList branches = db1->GetOneColumn(statement, 1);
        for (int i = FBox->count() - 1; i >= 0; --i)
            if (!branches.contains(CodeOfItem(i), Qt::CaseInsensitive))
                FBox->removeItem(i);
    } catch (...) {
        Restore(code, loaded, false);
        throw;
    }
    Restore(code, loaded, false);
}

void TJexCombo::AddInvisibleCodeToCombo(const QString &code)
{
    const auto lines = IOS.find(LookupTableName().toUpper());
    if (lines == IOS.end())
        return;
    for (const QString &line : lines->second.mid(1))
        if (Same(CodeOrDescription(line.mid(6), false), code.trimmed())) {
            FBox->addItem(line.mid(6));
            SetLEditText(code.trimmed());
            return;
        }
}

// --- Keys and lookup ---

void TJexCombo::Chosen()
{
    Fire(FOnClick ? FOnClick : BoxOnChange);
}

bool TJexCombo::KeyDown(QKeyEvent &key)
{
    if (key.modifiers() & Qt::ControlModifier && (key.key() == Qt::Key_Tab || key.key() == Qt::Key_Backtab)) {
        key.ignore(); // for the pages around it: the box would look for it in its list
        return true;
    }
    const bool enter = IsEnter(key.key());
    bool done = enter;
    if (key.key() == Qt::Key_Delete && !FBox->isEditable()) {
        const int before = GetItemIndex();
        SetItemIndex(-1);
        if (GetItemIndex() != before)
            Chosen();
        done = true;
    } else if (key.key() == Qt::Key_F2) {
        MyLookup();
        done = true;
    } else if (enter && !A_OnKeyDown) {
        ExitWork();
    }
    Fire(A_OnKeyDown, key);
    return done;
}

void TJexCombo::Restore()
{
    const int before = GetItemIndex();
    SetEditText(IsOfRecord() ? FOrigText : FTextWhenEntered);
    if (GetItemIndex() >= 0 && GetItemIndex() != before) // what hangs on it follows
        Chosen();
}

bool TJexCombo::RightClick(const QPoint &)
{
    FBox->setFocus(Qt::MouseFocusReason);
    MyLookup();
    return true;
}

void TJexCombo::MyLookup()
{
    A_OnLookup ? CallLookup() : LoadLookupSelection();
}

// A code table is read anew, with a search over all of it. Any other list is offered as it stands in the field.
void TJexCombo::LoadLookupSelection()
{
    const QString table = LookupTableName(), text = GetEditText();
    if (table.isEmpty() || (A_JexLookupType == ioNone && !Same(table, CustomItems)) || !ControlHooks::LookupSelection)
        return;
    ControlHooks::LookupRequest request{.Label = GetLabel(), .CurrentValue = text, .ScreenId = "IO01"};
    if (!FIsWholeTable) {
        // The grid layer shows the lines of this name as they are.
        request.Procedure = "BOGUS_LOOKUP_SELECTION";
        request.Parameters = "\\n";
        for (const QString &item : GetItems())
            request.Parameters += item + "\\n";
    } else if (A_JexLookupType == ioCode) {
        request.Procedure = "GRID_LOOKUP_IOCODE";
        request.Parameters = QuotedStr(table);
        request.CurrentValue = "*" + GetCDCode();
    } else if (A_JexLookupType == ioDescription) {
        request.Procedure = "GRID_LOOKUP_DESCRIPTION";
        request.Parameters = QuotedStr(table);
    } else {
        request.Procedure = "GRID_LOOKUP_IOCODEDESCRIPTION";
        request.Parameters = QuotedStr(table) + ", " + OrNull(FKeyType).Text();
        request.CurrentValue = "*" + GetCDCode();
    }
    request.MayClear = AllowClear && isVisible();
    if (const auto chosen = ControlHooks::LookupSelection(request)) {
        SetEditText(*chosen);
        Chosen();
    }
}
