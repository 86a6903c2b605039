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

    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription");
    TJexxEdit *pdeURL = Own<TJexxEdit>("pdeURL");

protected:
    bool MayBeSaved() override;

private:
    QString WhatIsWrong() const;
    TSiteType FType = asInternet;
};
