#pragma once

#include "controls/fields/JexxEdit.h"
#include "foundation/Context.h"
#include "screens/bases/BaseOKCancelForm.h"

enum TSiteType { asInternet, asTempOrder, asCareerOrder, asDivision };
inline constexpr const char *RoleTabDelimiters[] = {":I:", ":OM:", ":OC:", ":DV:"};

// "Add Internet Site": what a tab needs that shows a web page, one order or one division.
class TAddInternetSite : public TBaseOKCancelForm
{
public:
    explicit TAddInternetSite(QWidget *parent = nullptr);
    void SetScreenType(TSiteType type);
    QString GetResult() const; // "description:I:address"

    void bSaveClick() override;

    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription");
    TJexxEdit *pdeURL = Own<TJexxEdit>("pdeURL");

private:
    QString WhatIsWrong() const;
    TSiteType FType = asInternet;
};
