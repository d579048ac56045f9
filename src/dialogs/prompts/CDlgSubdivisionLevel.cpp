/*
 * Offers a level that starts at 2 and lets OK pass only from 1 to 5, with a message otherwise. At
 * four times the faces per level, 2 gives 16 times as many and 5 gives 1024 times.
 */
#include "dialogs/prompts/CDlgSubdivisionLevel.h"

#include "controls/HelpTopic.h"
#include "foundation/UserInterface.h"

namespace zelto {

namespace {

constexpr Range kLevels{1, 5, 0};

} // namespace

CDlgSubdivisionLevel::CDlgSubdivisionLevel(UserInterface& user, QWidget* parent)
    : FormDialog(tr("Dialog"), parent), m_user(user)
{
    SetHelpTopic(*this, HelpTopic::Mesh);
    GetForm()
        .Integer("level", tr("Subdivision Level:"), kLevels.Soft(), m_level)
        .Tip(tr("Each level makes four times as many faces"));
}

bool CDlgSubdivisionLevel::Validate()
{
    // Both limits are included, and the message names the same two numbers because it takes them
    // from `kLevels`.
    if (m_level >= kLevels.minimum && m_level <= kLevels.maximum)
        return true;
    m_user.Tell(
        tr("Please enter an integer between %1 and %2.").arg(kLevels.minimum).arg(kLevels.maximum).toStdString(),
        MessageIcon::Warning);
    return false;
}

} // namespace zelto
