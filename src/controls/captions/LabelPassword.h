#pragma once

// Asks for the password of the user's label group; true when it was right.
bool AskLabelGroupPassword();
