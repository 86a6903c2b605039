#pragma once

#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/BaseOKCancelForm.h"

class TJexCombo;

// Short lists that fill a field: service areas and specialties, several joined by "/", and salutations.

void LookUpServiceArea(TJexxEdit &field);
// With years of experience for each: the chosen grid holds the code in column 2 and the years in column 3, one row a
// specialty from its first data row on. True when the choice was saved.
bool LookUpSpecialty(TJexxEdit &field, TStringGrid *chosen, const QString &employeeId);
// What such a field says, each code once; an empty one in the midst of others is kept, for a check to find.
QStringList CodesIn(const QString &text);
inline QStringList CodesIn(const TJexxEdit &field)
{
    return CodesIn(field.GetEditText());
}
// The first of its codes that the table doesn't know. When it knows all, the field spells them as the table does.
std::optional<QString> UnknownCode(TJexxEdit &field, const QStringList &codes, const char *table);
bool LookupSalutation(TJexxEdit &field);  // true: one was chosen
void SelectWrenlowSite(TJexCombo &sites); // the agency's own web portal; switched off where there is no choice

class TSvcArea : public TBaseOKCancelForm
{
public:
    explicit TSvcArea(QWidget *parent = nullptr);
    void Initialize(const TJexxEdit &field, bool specialties = false, TStringGrid *chosen = nullptr,
                    const QString &employeeId = {});
    const QString &Codes() const { return FCodes; }

    void Design() override;
    void FormShow() override;
    void bSaveClick() override; // only chooses: the record that takes the codes has asked for the right

    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewgridSQL");

private:
    bool Fits();
    void Load();
    void AskYears(int row);
    QStringList Ticked() const;
    qsizetype FLength = 0; // of the field that takes the codes
    QString YearsOf(const QString &code) const;
    bool FSpecialties = false;
    TStringGrid *FChosen = nullptr;
    QString FEmployeeID, FCodes;
};

class TEmpSalutation : public TBaseOKCancelForm
{
public:
    explicit TEmpSalutation(QWidget *parent = nullptr);
    QString Salutation() const;

    void Design() override;
    void FormShow() override;

    TStringGrid *empgrid = Own<TStringGrid>("empgrid");

protected:
    bool Save() override;

private:
    void Load();
};
