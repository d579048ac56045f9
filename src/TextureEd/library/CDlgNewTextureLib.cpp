/*
 * Asks for the name of a new texture library in a given folder, and accepts only when the check of
 * that name yields a path.
 */
#include "TextureEd/library/CDlgNewTextureLib.h"

#include "controls/Icons.h"
#include "materials/library/MaterialLibraries.h"

#include <QLineEdit>

namespace zelto {

CDlgNewTextureLib::CDlgNewTextureLib(std::string folder, UserInterface& user, QWidget* parent)
    : FormDialog(tr("Create new texture library"), parent), m_folder(std::move(folder)), m_user(user),
      m_name(new QLineEdit)
{
    constexpr int kNameWidth = 260;
    SetPicture(Icon("material-library"));
    GetForm().Custom("name", tr("&Name:"), m_name)->setMinimumWidth(kNameWidth);
    m_name->setFocus();
}

bool CDlgNewTextureLib::Validate()
{
    // A refused name leaves m_path empty, which makes Validate fail and also drops a path from an
    // earlier try.
    m_path = CheckNewLibraryName(m_folder, m_name->text().toStdString(), m_user).value_or("");
    m_name->setFocus();
    return !m_path.empty();
}

} // namespace zelto
