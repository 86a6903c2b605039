#include "ledger/payables/Fields.h"

#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/BillingRoutines.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "screens/lookups/List.h"
#include "screens/register/ScreenRegister.h"

#include <memory>

Field<TJexxEditKey> AddVendor(Page &page, TJexxEditKey *vendor, QLabel *name, std::function<void()> changed,
                              const QString &column, std::function<void()> visited)
{
    const auto last = std::make_shared<QString>();
    const auto exit = [=, changed = std::move(changed)] {
        if (vendor->GetEditText() != std::exchange(*last, vendor->GetEditText()))
            Fire(changed);
    };
    const auto field = page.Add(vendor, "Vendor ID", column)
                           .Length(8)
                           .Lookup(
                               [=] {
                                   if (QString chosen; LookUpVendor(*vendor, chosen)) {
                                       name->setText(chosen);
                                       exit();
                                   }
                               },
                               "VendorAffiliated")
                           .Jump([=] {
                               OpenScreen(TLoader::LoadVendorMaster, {.Key = vendor->GetEditText(), .Modal = true});
                               Fire(vendor->OnExit);
                               Fire(visited);
                           })
                           .OnEnter([=] { *last = vendor->GetEditText(); }) // a stored one isn't another one
                           .OnExit(exit);
    vendor->SetDisplayLabel(name);
    page.Beside(name);
    return field;
}

bool ValidDocumentNumber(TJexxEdit &number)
{
    if (IsValidDocumentNumber(number.GetEditText()))
        return true;
    number.SetEditText({});
    ShowMessageBox(
        {.Text =
             "If the Document Number field contains numbers and no letters, it must be a valid Integer (no commas, decimals or hyphens and less than 2147483647) for Account Payables compatibility.",
         .Type = TMsgType::Error});
    SetControlFocus(&number);
    return false;
}

bool BillMayComeTwice(const QString &vendor, const QString &type, const QString &number, QDate date, Currency amount,
                      int document)
{
    // Without a number by its day and amount. What was imported for the same hours has none.
    const QString same = number.isEmpty() ? Sql("document_date = ? AND Amount = ?", date, amount)
                                          : Sql("(document_number = ? OR ISNULL(document_number, '') = '' "
                                                "AND Amount = ? AND ABS(DATEDIFF(day, document_date, ?)) <= 30)",
                                                number, amount, date);
    const TNamedRow earlier =
        db1->Row(Sql("SELECT TOP 1 dbo.fmt_date(Day) AS Day, Number FROM (SELECT document_date AS Day, "
                     "document_number AS Number FROM AP_DOCUMENT "
                     "WHERE Vendor_ID = ? AND document_type = ? AND VoidDate IS NULL AND ",
                     vendor, type) +
                 same +
                 Sql(" UNION ALL SELECT document_date, document_number FROM AP_PENDING_DOCUMENT "
                     "WHERE Vendor_ID = ? AND document_type = ? AND document_id <> ? AND ",
                     vendor, type, document) +
                 same + ") D ORDER BY Number DESC, D.Day DESC");
    return !earlier.Found() ||
           Confirmed((number.isEmpty() || earlier.Text("Number").isEmpty()
                          ? QString("A document of this vendor with the same amount")
                          : "Document " + number + " of this vendor") +
                         ", dated " + earlier.Text("Day") + ", has been entered already.\n\nEnter it again?",
                     mbNo);
}

void SetKey(QAction *item, TJexGridSQL &grid, const QKeySequence &key)
{
    item->setShortcut(key);
    item->setShortcutContext(Qt::WidgetWithChildrenShortcut);
    grid.addAction(item);
}

void AddSelectionMenu(TJexGridSQL &grid, TJexPopupMenu &menu, const QString &toCurrent, std::function<void()> changed)
{
    const auto add = [&](const QString &caption, const char *keys, auto select) {
        const auto run = [&grid, changed, select] {
            select(grid);
            Fire(changed);
        };
        SetKey(menu.Add(caption, run), grid, QString::fromLatin1(keys));
    };
    add("Select &All", "Ctrl+A", [](TJexGridSQL &all) { all.SetCheckbox(true, "Select"); });
    add("&Unselect All", "Ctrl+U", [](TJexGridSQL &all) { all.SetCheckbox(false, "Select"); });
    add(toCurrent, "Ctrl+R", [](TJexGridSQL &some) {
        for (int row = 1; row <= some.GetRow(); ++row)
            some.SetCellText("Select", "1", row);
    });
    grid.PopupMenu = &menu;
}
