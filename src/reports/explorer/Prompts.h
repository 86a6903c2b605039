#pragma once

#include "controls/fields/JexCheckbox.h"
#include "platform/forms/Form.h"
#include "reports/explorer/Catalogue.h"

class Page;
class TJexxEdit;

// What a report asks: a field for each of its parameters. Raises Exception for parameters that can't be shown.
class TReportPrompts : public TFrame
{
public:
    TReportPrompts(const TReportData &report, const TReportCatalogue &catalogue, QWidget *parent);

    // The parameters as the user has filled them in. Raises Exception, with the focus on the field, for what is no
    // value.
    std::vector<TReportParameterData> ReadParamValuesFromControls() const;
    bool SuppressDetails() const { return FSuppressDetails && FSuppressDetails->GetChecked(); }

private:
    using Read = std::function<QString()>;
    Read AddControl(Page &page, const TReportParameterData &parameter, const TReportCatalogue &catalogue);
    Read AddDropDown(Page &page, const TReportParameterData &parameter, const TReportCatalogue &catalogue);
    Read AddLookup(Page &page, const TReportParameterData &parameter);

    struct Prompt {
        const TReportParameterData *Parameter;
        Read ReadValue;
    };
    std::vector<Prompt> FPrompts;
    TJexCheckbox *FSuppressDetails = nullptr;
};
