#include "screens/shared/CriterionText.h"

#include "controls/captions/CustomLabels.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "screens/shared/OwnFields.h"
#include "screens/shared/RecordNames.h"

#include <QStringList>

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

std::map<QString, QString> CustomCriteriaNames()
{
    std::map<QString, QString> names;
    const auto addOwn = [&](const char *fields, int count, int firstColumn) {
        for (int i = 0; i < count; ++i)
            if (const QString name = OwnFieldName(fields + QString::number(i + 1), {}); !name.isEmpty())
                names[QString::number(firstColumn + i)] = name;
    };
    addOwn("Employee_UD_", 3, 39);
    addOwn("Test_UD_", 50, 201);
    for (const TNamedRow &row : db1->Rows("SELECT ColumnKey, ScreenName, FieldName FROM Quillontolabel"))
        if (const TCustomLabel *label = LabelList.InstanceLabel(row.Text("ScreenName"), row.Text("FieldName"));
            label && !label->IsColourOnly())
            names[row.Text("ColumnKey")] = label->Caption;
    return names;
}
