#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexPanel.h"
#include "controls/grids/JexGridSQL.h"
#include "foundation/database/Database.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Handler.h"
#include "screens/bases/BaseScrollForm.h"

// A colleague may be quicker than who looks at a screen: what was read is compared before anything is stored.

bool TBaseScrollForm::StoreAsShown(const std::function<bool(Transaction &)> &store, bool again)
{
    try {
        const bool stored = StoreInTransaction(
            *db1,
            [&](Transaction &transaction) {
                ExpectAsShown();
                return store(transaction);
            },
            again);
        if (stored)
            ForgetShown(); // a screen that stays reads what it shows next
        return stored;
    } catch (const ENotAsShown &) {
        Guarded([this] { ShowAsItIs(); });
        throw;
    }
}

void TBaseScrollForm::KeepLoaded(const QString &statement, const QString &tag, const TNamedRow &answer)
{
    // The screen has loaded another record by the same query: the answer about the record before isn't shown any more.
    std::erase_if(FLoaded, [&](const TLoadedFields &loaded) {
        return loaded.Tag == tag && SameQuestion(loaded.Statement, statement);
    });
    FLoaded.push_back({statement, tag, answer});
    FSinceLoaded.start();
}

void TBaseScrollForm::ExpectRead() const
{
    FShown.Expect(*db1, OnShownChanged ? SeeItNow : OpenItAgain);
}

TNamedRow TBaseScrollForm::ReadShown(const QString &statement)
{
    return FShown.Read(*db1, statement);
}

void TBaseScrollForm::ForgetShown()
{
    FShown.Forget();
    FLoaded.clear();
    for (TJexGridSQL *list : All<TJexGridSQL>())
        list->ForgetShown();
}

// The fields that a column was loaded into.
static std::vector<TJexPanel *> FieldsOf(const ComponentOwner &screen, const QString &column, const QString &tag)
{
    const int number = JexStrToInt(tag);
    std::vector<TJexPanel *> fields = screen.All<TJexPanel>();
    std::erase_if(fields, [&](const TJexPanel *field) {
        return field->GetJexTColumn().compare(column, Qt::CaseInsensitive) != 0 ||
               (number < 0 && Tag(field) != -number);
    });
    return fields;
}

std::vector<TValueChanged> TBaseScrollForm::FieldsChanged(const TLoadedFields &loaded, const TNamedRow &now) const
{
    std::vector<TValueChanged> changes;
    for (TValueChanged &change : Changes(loaded.Answer, now)) {
        if (FMayChange.contains(change.What, Qt::CaseInsensitive))
            continue;
        if (!change.Gone && !change.Come) {
            const auto fields = FieldsOf(*this, change.What, loaded.Tag);
            if (fields.empty()) // nobody sees it
                continue;
            if (const QString caption = fields[0]->GetLabel(); !caption.isEmpty())
                change.What = QString(caption).remove(u'&');
            if (dynamic_cast<TJexCheckbox *>(fields[0]))
                for (QString *value : {&change.Was, &change.Is})
                    *value = *value == u"1" ? "Yes" : "No";
        }
        changes.push_back(std::move(change));
    }
    return changes;
}

void TBaseScrollForm::ExpectAsShown() const
{
    std::optional<HoldWhatIsRead> hold; // once for all that is compared here: each takes two statements
    if (!FShown.Empty() || !FLoaded.empty())
        hold.emplace(*db1);
    ExpectRead();
    std::vector<TValueChanged> changes;
    for (const TLoadedFields &loaded : FLoaded)
        std::ranges::move(FieldsChanged(loaded, db1->Row(loaded.Statement)), std::back_inserter(changes));
    if (!changes.empty())
        RaiseNotAsShown(changes,
                        WhoHasChanged(*db1, {FScreenContext + FPrimaryID, FScreenContext + FContextID}, FSinceLoaded),
                        changes[0].Gone || changes[0].Come ? OpenItAgain : SeeItNow);
    for (const TJexGridSQL *list : All<TJexGridSQL>())
        list->ExpectAsShown(list->ChosenRows());
}

// What the user has typed stays.
void TBaseScrollForm::ShowAsItIs()
{
    for (TLoadedFields &loaded : FLoaded) {
        const TNamedRow now = db1->Row(loaded.Statement);
        if (now.Found() != loaded.Answer.Found())
            continue; // it was made for one that is there, or for a new one
        for (const auto &[column, was, is] : loaded.Answer.Differences(now))
            for (TJexPanel *field : FieldsOf(*this, column, loaded.Tag))
                if (!field->GetDataValueChanged())
                    LoadField(*field, is.trimmed());
        loaded.Answer = now;
    }
    for (TJexGridSQL *list : All<TJexGridSQL>())
        if (!list->ChosenRows().empty())
            list->ReadAgain();
    Fire(OnShownChanged);
}
