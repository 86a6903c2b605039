// The job board's own pages, in the user's browser.
#include "foundation/services/JobBoard.h"

#include "screens/register/ScreenRegister.h"

static const ScreenEntered Progress{{.Loader = TLoader::ShowDataFrenzyProgress,
                                     .ScreenID = "WP01",
                                     .Open = [](const TOpenRequest &) { RefreshDataFrenzyProgress(); },
                                     .Needs = {&TUser::IsWebPublisher},
                                     .IsCommand = true}};
