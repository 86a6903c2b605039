#pragma once

// Set at login: a customisation may hide required fields too.
extern bool AllowRequiredFieldsToBeHidden;
