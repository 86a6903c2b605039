#pragma once

#include <QString>

// What a screen or a history entry is about.
enum TJexContext { ctLink, ctEmployee, ctCustomer, ctDivision, ctContact, ctOrder, ctAssignment, ctOrderCareer };
inline constexpr int ContextCount = 8;
inline constexpr const char *JEX_CONTEXT_IDS[ContextCount] = {"LK", "EM", "CM", "DV", "CT", "OM", "OA", "OC"};
inline constexpr const char *JEX_CONTEXT_TITLE[ContextCount] = {
    "General Information", "Employee", "Customer", "Division", "Contact", "Order", "Assignment", "Career Order"};

inline TJexContext StringToJexContext(const QString &id) // in any letter case; an unknown one is ctLink
{
    for (int context = ctEmployee; context < ContextCount; ++context)
        if (id.compare(QLatin1String(JEX_CONTEXT_IDS[context]), Qt::CaseInsensitive) == 0)
            return TJexContext(context);
    return ctLink;
}
