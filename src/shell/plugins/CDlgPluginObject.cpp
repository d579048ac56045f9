/*
 * Makes a page out of what a plugin's table offers and keeps it in step with the bound object.
 * CreateIn comes first and takes either rows or a window; the first OnBound then turns these into
 * widgets, because the plugin describes its fields through an object. From there each reload asks
 * for fresh descriptions, while clicks and edited values go back to the plugin inside
 * ApplyPageChanges. The table is shared with the kind, and its pageWindow is set here for as long
 * as the page lives.
 */
#include "shell/plugins/CDlgPluginObject.h"

#include "editing/EditSession.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "plugins/HostCall.h"
#include "plugins/objects/CPluginObj.h"
#include "plugins/objects/PageChanges.h"
#include "shell/plugins/PluginControl.h"

#include <QCheckBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

namespace zelto {

namespace {

constexpr char kControlId[] = "controlId";
constexpr int kTemplateTitleVersion = 109;
constexpr int kWindowTitleVersion = 111;
constexpr int kMaxTemplateRows = 1000;
constexpr size_t kMaxCaptionBytes = 1024;

QString PageTitleOf(const ZeltoObjectTable& table)
{
    // The version that a title needs depends on the sort of page. A table of version 110 gets one
    // if it has GetTemplate, but none if it only has CreateWindow.
    const bool hasTitle = table.version >= (table.GetTemplate ? kTemplateTitleVersion : kWindowTitleVersion);
    return hasTitle ? CDlgPluginObject::tr("%1 Plugin").arg(ToQString(PluginText(table.name))) : QString();
}

/// The plugin may hold on to its widget, so that stays, and the editor fills it.
void CoverWith(QWidget& placeholder, QWidget& editor)
{
    // A widget can have only one layout, so one that the plugin has set is used again.
    if (!placeholder.layout())
        (new QHBoxLayout(&placeholder))->setContentsMargins({});
    editor.setAutoFillBackground(true);
    placeholder.layout()->addWidget(&editor);
    // Focus that is given to the plugin's widget ends up in the editor.
    placeholder.setFocusProxy(&editor);
}

} // namespace

CDlgPluginObject::CDlgPluginObject(const PageContext& context, ObjectInterface& kind)
    : CDialogBase(PageTitleOf(kind.GetTable()), context), m_table(kind.GetTable())
{
    SetHelpTopic(*this, HelpTopic::Plugins);
}

CDlgPluginObject::~CDlgPluginObject()
{
    // The controls go first, while the plugin's window still stands: each one silences its signals
    // before it deletes its editor, so closing the page writes no value.
    m_controls.clear();
    // The guarded pointer is null if the window has already been deleted, and then the plugin is
    // not asked to destroy it again.
    if (m_window && m_table.DestroyWindow)
        m_table.DestroyWindow(m_window.data());
    // The table outlives the page and must not keep a pointer to it.
    m_table.pageWindow = nullptr;
}

bool CDlgPluginObject::CreateIn()
{
    // Empty means not asked yet. A refusal is remembered as well, so the plugin is asked once
    // whatever it answers.
    if (!m_isCreated) {
        const SceneWalk walk;
        m_isCreated = m_table.GetTemplate ? ReadTemplate() : AdoptWindow();
    }
    return *m_isCreated;
}

bool CDlgPluginObject::ReadTemplate()
{
    const ZeltoControlRow* rows = m_table.GetTemplate();
    if (!rows)
        return false;
    // A null caption ends the list. The two limits bound the reading where that end, or the zero
    // byte that ends a caption, does not come.
    for (const ZeltoControlRow* row = rows; row < rows + kMaxTemplateRows && row->caption; ++row)
        m_rows.push_back(
            {row->id, QString::fromUtf8(row->caption, strnlen(row->caption, kMaxCaptionBytes)), row->kind});
    // The rows belong to the plugin and may be gone after this call, which is why the captions
    // were copied before it.
    if (m_table.ReleaseTemplate)
        m_table.ReleaseTemplate(rows);
    // With a template the page itself is the window that CallHook names to the plugin.
    m_table.pageWindow = static_cast<QWidget*>(this);
    return true;
}

bool CDlgPluginObject::AdoptWindow()
{
    m_table.pageWindow = m_table.CreateWindow ? m_table.CreateWindow(static_cast<QWidget*>(this)) : nullptr;
    m_window = static_cast<QWidget*>(m_table.pageWindow);
    if (!m_window)
        return false;
    // Without a layout the window has no size hint of its own to hold its place in the form, so
    // its present height becomes the least one.
    if (!m_window->layout())
        m_window->setMinimumHeight(m_window->height());
    m_window->setParent(&GetForm()); // also one that was made as a window of its own
    GetForm().Custom(m_window->objectName(), {}, m_window.data());
    // Changing the parent hides a widget, so it has to be shown again.
    m_window->show();
    return true;
}

void CDlgPluginObject::OnBound()
{
    const SceneWalk walk;
    // The plugin hears of the new object before it is asked to describe any control for it.
    Bound<CPluginObj>().Call(&ZeltoObjectTable::ObjectBound);
    // True only at the first binding. Later objects use the same widgets, which the reload
    // functions fill anew.
    if (std::exchange(m_collectControls, false)) {
        for (const TemplateRow& row : m_rows)
            AddTemplateRow(row);
        if (m_window)
            CollectWindowControls();
    }
    // Otherwise a new object that describes the same slider position as the last one would leave
    // the thumb where the user had dragged it.
    for (const auto& control : m_controls)
        control->Forget();
}

void CDlgPluginObject::AddTemplateRow(const TemplateRow& row)
{
    Form& form = GetForm();
    const int id = row.id;
    const QString key = QString("control%1").arg(id);
    // Buttons and check boxes share this. The plugin learns only which control was clicked; for a
    // check box it keeps the state itself, and the page asks for it with ZELTO_PAGE_IS_CHECKED.
    const auto click = [this, id] {
        ApplyPageChanges(GetSession(), Bound<Object>(), [&] { return CallHook(ZELTO_PAGE_CLICKED, id); });
    };
    QWidget* widget = nullptr;
    switch (row.kind) {
    case ZELTO_ROW_LABEL: widget = form.Note(row.caption).Get(); break;
    case ZELTO_ROW_BUTTON: widget = form.Button(key, row.caption, click).Get(); break;
    case ZELTO_ROW_CHECK_BOX:
        widget =
            form.Check(key, row.caption,
                       {[this, id] { return CallHook(ZELTO_PAGE_IS_CHECKED, id) != 0; }, [click](bool) { click(); }},
                       Changes())
                .Get();
        break;
    case ZELTO_ROW_FIELD: {
        const std::optional<ZeltoControlInfo> info = Describe(id);
        // A field that the plugin does not describe acceptably keeps its caption and place, with a
        // line edit that is tied to no control.
        widget = form.Custom(key, row.caption, info ? AddControl(id, *info).GetEditor() : new QLineEdit).Get();
        break;
    }
    default: return;
    }
    widget->setProperty(kControlId, id);
}

void CDlgPluginObject::CollectWindowControls()
{
    // The list is complete before the loop starts, so the editors that are added on the way are
    // not visited themselves.
    for (QWidget* child : m_window->findChildren<QWidget*>()) {
        bool hasId = false;
        const int id = child->property(kControlId).toInt(&hasId);
        // A slider in the plugin's window is its own to run.
        if (const auto info = hasId ? Describe(id) : std::nullopt; info && info->kind != ZELTO_CONTROL_SLIDER) {
            QWidget& editor = *AddControl(id, *info).GetEditor();
            editor.setObjectName(QString("control%1").arg(id));
            CoverWith(*child, editor);
        }
    }
}

std::optional<ZeltoControlInfo> CDlgPluginObject::Describe(int controlId) const
{
    const SceneWalk walk;
    ZeltoControlInfo info{};
    std::memset(&info, 0, sizeof info); // the whole union
    // Set before the call, so that the plugin can see which layout the host knows. IsAcceptable
    // looks at it again afterwards, as the plugin may have written its own.
    info.version = ZELTO_CONTROL_INFO_VERSION;
    const bool isDescribed = Bound<CPluginObj>().Call(&ZeltoObjectTable::GetControlInfo, controlId, &info) != 0;
    return isDescribed && PluginControl::IsAcceptable(info) ? std::optional(info) : std::nullopt;
}

PluginControl& CDlgPluginObject::AddControl(int controlId, const ZeltoControlInfo& info)
{
    // Held by pointer, so that the references caught below stay valid when the vector grows.
    PluginControl& control = *m_controls.emplace_back(std::make_unique<PluginControl>(controlId, info));
    connect(&control, &PluginControl::dragStarted, &GetForm(), &Form::BeginLiveChange);
    connect(&control, &PluginControl::valueEdited, this,
            [this, &control](double value) { OnValueEdited(control, value); });
    connect(&control, &PluginControl::dragFinished, &GetForm(), &Form::EndLiveChange);
    // Each reload asks the plugin again. If it gives no acceptable description, the control goes
    // on showing what it had.
    GetForm().OnReload([this, &control] {
        control.SetSelectOnClick(GetSession().GetState().SelectOnClick);
        if (const std::optional<ZeltoControlInfo> described = Describe(control.GetId()))
            control.Take(*described);
    });
    return control;
}

intptr_t CDlgPluginObject::CallHook(int message, int controlId)
{
    // Without a hook a click does nothing and a check box reads as not checked.
    if (!m_table.PageHook)
        return 0;
    return m_table.PageHook(m_table.pageWindow, message, controlId, Bound<CPluginObj>().GetPluginHandle());
}

void CDlgPluginObject::OnValueEdited(const PluginControl& control, double value)
{
    // The bound object is looked up when the value arrives, since the control outlasts a change of
    // object.
    GetForm().Commit({}, [&] {
        CPluginObj& object = Bound<CPluginObj>();
        ApplyPageChanges(GetSession(), object,
                         [&] { return object.Call(&ZeltoObjectTable::ControlChanged, control.GetId(), value); });
    });
}

} // namespace zelto
