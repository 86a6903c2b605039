#pragma once

class TJexGroupBox;
class TJexHoverLabel;
class TJexLabel;
class TJexPanel;

// Set at login: a customisation may hide required fields too.
extern bool AllowRequiredFieldsToBeHidden;

// The "Customize Label" dialog of a caption: new text, colour, visibility and, for fields, read-only and required. What
// the user chooses shows at once and enters the list of customised captions.
void CustomizeLabel(TJexPanel &field);
void CustomizeLabel(TJexGroupBox &group);
void CustomizeLabel(TJexLabel &label);
void CustomizeLabel(TJexHoverLabel &label);
