#pragma once

#include "employees/details/ApplicationFields.h"
#include "employees/details/EmpDetail.h"
#include "platform/forms/PageControl.h"

#include <array>

// The application of an employee: source, screening, contracts, and what the person says about disability and service.
class TfrmEmpApp : public TEmpDetailForm, public TApplicationFields
{
public:
    TfrmEmpApp()
        : TEmpDetailForm("EM13", "EmployeeApplication", "frmEmployeeApplication"), TApplicationFields(*this, "")
    {
    }
    void FormShow() override;

    TPageControl *pcApplication = Own<TPageControl>("pcApplication");
    TTabSheet *tsGeneral = Own<TTabSheet>("tsGeneral", pcApplication, "General");
    TTabSheet *tsCriminal = Own<TTabSheet>("tsCriminal", pcApplication, "Criminal ");
    TTabSheet *tsContracts = Own<TTabSheet>("tsContracts", pcApplication, "Contracts");
    TTabSheet *tsCompliance = Own<TTabSheet>("tsCompliance", pcApplication, "Compliance");

    struct Contract {
        TJexCheckbox *Check;
        TJexxDate *Date;
        TJexxMemo *Details;
    };
    std::array<Contract, 5> Contracts;

    TJexxMemo *pdmemoDisability = Own<TJexxMemo>("pdmemoDisability");
    TJexxMemo *pdmemoAccommodation = Own<TJexxMemo>("pdmemoAccommodation");

protected:
    void DesignFields(Page &page) override;
    void PrepareNewRecord() override;
    bool MayBeSaved() override;

private:
    void DesignContractsPage(Page &page);
    void DesignCompliancePage(Page &page);
    bool IsNotInTheFuture(TJexxDate *field, const QString &name);
};
