#include "screens/shared/CriterionText.h"

#include "foundation/database/Lookups.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "screens/shared/RecordNames.h"

#include <QStringList>
#include <map>

QString ConditionText(const QString &condition, const QString &type)
{
    static const std::map<QString, const char *> kinds{{"DOTCODE", "DOT"},
                                                       {"SKILLCODE", "Skill"},
                                                       {"CREDENTIALCODE", "Credential"},
                                                       {"REQUIREMENTCODE", "Requirement"}};
    static const std::map<QString, const char *> texts{{"=", "Equals"},
                                                       {"<>", "Does Not Equal"},
                                                       {"<", "Less Than"},
                                                       {"<=", "Less Than or Equal To"},
                                                       {">", "Greater Than"},
                                                       {">=", "Greater Than or Equal To"},
                                                       {"LIKE", "Containing the text"}};
    if (condition.contains('*'))
        return "Combination";
    if (condition == u"=" && type == u"INDUSTRYCODE")
        return "Equals this or more detailed Industry code";
    if (const auto kind = kinds.find(type); condition == u"LIKE" && kind != kinds.end())
        return QString("This or more detailed %1 code").arg(kind->second);
    const auto text = texts.find(condition);
    return text == texts.end() ? condition : text->second;
}

QString CriterionText(const QString &value, const QString &type, const QString &codeTable)
{
    static const std::map<QString, const char *> lists{{"SKILLCODE", "IO_Skill"},
                                                       {"CREDENTIALCODE", "IO_Credential"},
                                                       {"REQUIREMENTCODE", "IO_AssignmentRequirements"},
                                                       {"DOTCODE", "IO_DOTCode"},
                                                       {"INDUSTRYCODE", "IO_IndustryCode"}};
    if (type == u"YESNO")
        return value == u"1" ? "TRUE" : "FALSE";
    if (type == u"CUSTOMERID")
        return value + " - " + CustomerNameFromID(value);
    const auto list = lists.find(type);
    const QString codes = list != lists.end()                           ? list->second
                          : type == u"IOCODE" || type == u"SERVICEAREA" ? codeTable
                                                                        : "";
    QStringList texts;
    for (const QString &one : value.split('@'))
        texts << (codes.isEmpty() ? type == u"TIME" ? FormatDateTime("hh:mm AM/PM", JexStrToDateTime(one)) : one
                  : one.trimmed().isEmpty()
                      ? QString()
                      : one.trimmed() + " - " + GetCodeDescription(one.trimmed(), codes).trimmed());
    return texts.join(" (AND) ");
}
