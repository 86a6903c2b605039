#pragma once

#include "controls/Hooks.h"
#include "screens/bases/BaseViewGridForm.h"

class TJexxEdit;

// "Lookup Selection": the rows of a grid procedure, one of which becomes the value of a field.
class TfrmLookUp : public TBaseViewGridForm
{
public:
    explicit TfrmLookUp(QWidget *parent = nullptr);
    void Initialize(const ControlHooks::LookupRequest &request);
    const QString &Code() const { return FCode; } // empty after Clear

    void FormShow() override;
    void mnuSelectClick() override;
    void mnuRefreshClick() override;

private:
    void ShowLines();
    void FitHeight();
    TMenuItem *FClearMenuItem;
    ControlHooks::LookupRequest FRequest;
    QStringList FLines; // of a field that offers a list of its own
    QString FCode;
    bool FFirstRefresh = true;
};

// What drop-down fields open with F2. Answers none when the user closes the list without choosing.
std::optional<QString> LookupSelection(const ControlHooks::LookupRequest &request);

bool LookupTitle(TJexxEdit &field);                               // job titles of contacts; true: one was chosen
void LoadEmailAddresses(TJexxEdit &link, const QString &orderId); // the addresses known for an order

// Code lists that are shown again and again, read once: the last three tables are kept.
struct TCode {
    QString Code, Description;
};
const QList<TCode> &ReadFromTable(const QString &table);
QString GetLocalValue(const QString &table, const QString &code); // the description; empty for an unknown code
