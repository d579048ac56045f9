#include "dialogs/panel/CPropertyPageMainModify.h"

#include "controls/form/CDlgCommonObject.h"
#include "dialogs/pages/camera/CDlgCamera.h"
#include "dialogs/pages/camera/CDlgFocalBlur.h"
#include "dialogs/pages/common/AttributePages.h"
#include "dialogs/pages/common/CDlgObjectDescription.h"
#include "dialogs/pages/common/CDlgObjectPhotons.h"
#include "dialogs/pages/common/CDlgTransformations.h"
#include "dialogs/pages/kinds/CDlgBezier.h"
#include "dialogs/pages/kinds/CDlgBlob.h"
#include "dialogs/pages/kinds/CDlgHeightField.h"
#include "dialogs/pages/kinds/CDlgMesh.h"
#include "dialogs/pages/kinds/CDlgTriMesh.h"
#include "dialogs/pages/kinds/CDlgTrueType.h"
#include "dialogs/pages/kinds/CDlgUserDefined.h"
#include "dialogs/pages/kinds/GroupPages.h"
#include "dialogs/pages/kinds/LightPages.h"
#include "dialogs/pages/kinds/PrimitivePages.h"
#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "foundation/settings/Preferences.h"
#include "model/BaseObject.h"

#include <QLabel>
#include <QVBoxLayout>

namespace zelto {

namespace {

auto OfType(ObjectType type)
{
    return [type](const BaseObject& object) { return object.GetType() == type; };
}

auto With(Capability capability)
{
    return [capability](const BaseObject& object) { return object.Supports(capability) != 0; };
}

/// The full attribute pages hold what the partial ones do.
auto OnlyWith(Capability capability)
{
    return [capability](const BaseObject& object) {
        return object.Supports(capability) && !object.Supports(Capability::Attributes);
    };
}

QWidget* MakeHint(const QString& text)
{
    constexpr int kMargin = 24;
    auto* hint = new QLabel(text);
    hint->setAlignment(Qt::AlignHCenter | Qt::AlignTop);
    hint->setWordWrap(true);
    hint->setMargin(kMargin);
    return hint;
}

} // namespace

CPropertyPageMainModify::CPropertyPageMainModify(EditSession& session, CommandTarget& commands, QWidget* parent)
    : QWidget(parent), m_session(session), m_description(new CDlgObjectDescription({session, commands})),
      m_stack(new CDlgCommonObject),
      m_hint(MakeHint(tr("Nothing is selected.\n\nShift+click an object in a pane, or pick it on the Select tab.")))
{
    SetHelpTopic(*this, HelpTopic::Transformation);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(0);
    layout->addWidget(m_hint);
    layout->addWidget(m_description);
    layout->addWidget(m_stack, 1);
    MakePages({session, commands});

    connect(&session, &EditSession::selectionChanged, this, &CPropertyPageMainModify::UpdateObjectDialogs);
    connect(&session, &EditSession::objectChanged, this, &CPropertyPageMainModify::UpdateSelectedDialogs);
    connect(&session.GetTools(), &MouseTools::changed, this, &CPropertyPageMainModify::UpdateSelectedDialogs);
    connect(&session.GetPreferences(), &Preferences::changed, this, &CPropertyPageMainModify::UpdateSelectedDialogs);
    UpdateObjectDialogs(session.GetSelectedObject());
}

void CPropertyPageMainModify::MakePages(const PageContext& context)
{
    m_pages = {
        {new CDlgTransformations(context), With(Capability::Transform)},
        {new CDlgSelectParent(context), With(Capability::Grouping)},

        {new CDlgGroup(context), OfType(ObjectType::Group)},
        {new CDlgCSG(context), OfType(ObjectType::CSG)},
        {new CDlgRefObj(context), OfType(ObjectType::ObjectRef)},
        {new CDlgCylinder(context), OfType(ObjectType::Cylinder)},
        {new CDlgCamera(context), OfType(ObjectType::Camera)},
        {new CDlgFocalBlur(context), OfType(ObjectType::Camera)},
        {new CDlgLight(context), OfType(ObjectType::Light)},
        {new CDlgBezier(context), OfType(ObjectType::Patch)},
        {new CDlgTrueType(context), OfType(ObjectType::TrueType)},
        {new CDlgHeightField(context), OfType(ObjectType::HeightField)},
        {new CDlgCone(context), OfType(ObjectType::Cone)},
        {new CDlgTorus(context), OfType(ObjectType::Torus)},
        {new CDlgSpotLight(context), OfType(ObjectType::SpotLight)},
        {new CDlgAreaLight(context), OfType(ObjectType::AreaLight)},
        {new CDlgDisc(context), OfType(ObjectType::Disc)},
        {new CDlgTriMesh(context), OfType(ObjectType::TriangleMesh)},
        {new CDlgUserDefined(context), OfType(ObjectType::UserObject)},
        {new CDlgMesh(context), OfType(ObjectType::Mesh)},
        {new CDlgBlob(context), OfType(ObjectType::Blob)},
        {new CDlgSuperQuadric(context), OfType(ObjectType::SuperQuad)},
    };
    const Page attributePages[] = {
        {new CDlgObjectParam(context), With(Capability::Attributes)},
        {new CDlgObjectFlags(context), With(Capability::Attributes)},
        {new CDlgObjectTextureOnly(context), OnlyWith(Capability::Material)},
        {new CDlgObjectParamColor(context), OnlyWith(Capability::PlainAttributes)},
        {new CDlgObjectPhotons(context), With(Capability::Photons)},
    };
    m_attributePageCount = std::ssize(attributePages);
    m_pages.insert(m_pages.end(), std::begin(attributePages), std::end(attributePages));
    for (const Page& each : m_pages) {
        each.page->setParent(m_stack->widget());
        each.page->hide();
    }
}

void CPropertyPageMainModify::AddKindPage(CDialogBase* page, std::function<bool(const BaseObject&)> suits)
{
    page->setParent(m_stack->widget());
    page->hide();
    m_pages.insert(m_pages.end() - m_attributePageCount, {page, std::move(suits)});
    UpdateObjectDialogs(m_session.GetSelectedObject());
}

void CPropertyPageMainModify::UpdateObjectDialogs(BaseObject* object)
{
    // All let go first, since a field that loses the focus writes.
    for (const Page& each : m_pages)
        each.page->Rebind(nullptr);
    // Keys are for the new object, not for a field; and a drag that still runs must not reach it.
    if (QWidget* focus = window()->focusWidget(); isAncestorOf(focus))
        focus->clearFocus();
    m_description->Rebind(object);

    QWidgetList shown;
    for (const Page& each : m_pages) {
        if (object && each.suits(*object)) {
            each.page->Rebind(object);
            shown << each.page;
        }
    }
    m_stack->SetDialogs(shown);
    m_description->setVisible(object);
    m_hint->setVisible(!object);
}

void CPropertyPageMainModify::UpdateSelectedDialogs()
{
    if (!isVisible())
        return;
    m_description->GetForm().Reload();
    for (const Page& each : m_pages)
        each.page->GetForm().Reload();
}

void CPropertyPageMainModify::showEvent(QShowEvent*)
{
    UpdateSelectedDialogs();
}

} // namespace zelto
