#include "dialogs/pages/kinds/GroupPages.h"

#include "controls/HelpTopic.h"
#include "controls/commands/CommandMenu.h"
#include "controls/commands/CommandTarget.h"
#include "dialogs/prompts/CSelectBrowserDlg.h"
#include "editing/EditSession.h"
#include "editing/browser/CTreeWindow.h"
#include "editing/structure/SceneStructure.h"
#include "foundation/text/QtText.h"
#include "model/objects/groups/CSG.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/walks/Searches.h"

#include <QGuiApplication>
#include <QLabel>
#include <QPushButton>

namespace zelto {

namespace {

constexpr int kTreeHeightInLines = 10;

} // namespace

CDlgGroup::CDlgGroup(const QString& title, const PageContext& context) : CDialogBase(title, context) {}

CDlgGroup::CDlgGroup(const PageContext& context) : CDlgGroup(tr("Group Parameters"), context)
{
    SetHelpTopic(*this, HelpTopic::Group);
    AddMemberRows();
}

void CDlgGroup::AddMemberRows()
{
    EditSession& session = GetSession();
    m_tree = new CTreeWindow(session, SceneTreeModel::Scope::OneObject,
                             [&session] { return session.GetHighlightedObject(); });
    m_tree->setFixedHeight(kTreeHeightInLines * fontMetrics().height());
    Form& form = GetForm();
    form.Custom("members", {}, m_tree);
    form.Line({}, [&] {
        form.Button("add", tr("&Add"), [this] { OnAdd(); }).Tip(tr("Choose objects of the scene to become members"));
        form.Button("ungroup", tr("Ungroup"),
                    [this] {
                        SceneStructure(GetSession()).RemoveObjectFromGroup(*GetSelectedChild());
                        GetSession().SetHighlightedObject(nullptr);
                    })
            .Tip(tr("Take the highlighted member out"))
            .EnabledWhen([this] { return GetSelectedChild() != nullptr; });
    });

    const auto selectChild = [this] { GetCommands().Execute(CommandId::SelectHighlighted); };
    connect(m_tree, &CTreeWindow::objectChosen, &session, &EditSession::SetHighlightedObject);
    connect(m_tree, &CTreeWindow::shiftClicked, this, selectChild);
    connect(m_tree, &CTreeWindow::steppedWithShift, this, selectChild);
    connect(m_tree, &CTreeWindow::menuRequested, this, &CDlgGroup::ShowMenu);
    connect(&session, &EditSession::highlightChanged, this, [this] {
        m_tree->ShowChosen();
        GetForm().Reload();
    });
}

void CDlgGroup::OnBound()
{
    m_tree->SetRootObject(&Bound<Group>());
}

void CDlgGroup::OnReleased()
{
    m_tree->SetRootObject(nullptr);
}

Object* CDlgGroup::GetSelectedChild() const
{
    Object* object = GetSession().GetObjectAtHand();
    return object == &Bound() ? nullptr : object;
}

void CDlgGroup::OnAdd()
{
    CSelectBrowserDlg chooser(GetSession(), CSelectBrowserDlg::Mode::Add, tr("Add subobjects to %1"), tr("Add Object"),
                              this);
    connect(&chooser, &CSelectBrowserDlg::addRequested, this,
            [&](Object* object, bool leaveInPlace) { OnUserAddToObject(chooser, *object, leaveInPlace); });
    chooser.exec();
}

void CDlgGroup::OnUserAddToObject(CSelectBrowserDlg& chooser, Object& object, bool leaveInPlace)
{
    Group& group = Bound<Group>();
    const auto staysOutside = [&](const Object& other) { return !other.IsWithin(object) && !other.IsWithin(group); };
    Object* following = FindNext(GetSession().GetDocument(), &object, staysOutside);
    if (!SceneStructure(GetSession()).AddObjectToGroup(object, group, leaveInPlace))
        return;
    m_tree->Expand(group);
    chooser.Choose(following);
}

void CDlgGroup::ShowMenu(QPoint globalPoint)
{
    using enum CommandId;
    ShowCommandMenu(*this, GetCommands(),
                    {{tr("Select\tShift"), SelectHighlighted},
                     {},
                     {tr("Cut"), Cut},
                     {tr("Copy"), Copy},
                     {tr("Paste"), Paste},
                     {},
                     {tr("Delete"), Delete}},
                    globalPoint);
}

CDlgCSG::CDlgCSG(const PageContext& context) : CDlgGroup(tr("CSG Parameters"), context)
{
    SetHelpTopic(*this, HelpTopic::Csg);
    Form& form = GetForm();
    QStringList operations;
    for (int index = 0; index <= static_cast<int>(CsgOperation::Merge); ++index)
        operations << ToQString(GetOperationName(static_cast<CsgOperation>(index)));
    form.Choice("operation", tr("Operation:"), operations,
                {[this] { return static_cast<int>(Bound<CSG>().GetOperation()); },
                 [this](int index) {
                     SceneStructure(GetSession()).SetOperation(Bound<CSG>(), static_cast<CsgOperation>(index));
                 }},
                Changes{});
    AddMemberRows();

    const auto addButtons = [&] {
        form.Button("cycleOrder", tr("Cycle Order"), [this] { SceneStructure(GetSession()).CycleOrder(Bound<CSG>()); })
            .Tip(tr("Make the first member the last. A difference takes all others from the first."));
        QPushButton* evaluate =
            form.Button("evaluate", tr("Evaluate"), [this] { OnEvaluate(); })
                .Tip(tr("Show the solid in the panes, or its parts again. A union or merge needs Shift."))
                .Get();
        form.OnReload(
            [this, evaluate] { evaluate->setText(Bound<CSG>().IsEvaluated() ? tr("Unevaluate") : tr("Evaluate")); });
    };
    form.Line({}, addButtons).EnabledWhen([this] { return Bound<CSG>().GetChildCount() > 1; });
}

void CDlgCSG::OnEvaluate()
{
    SceneStructure(GetSession())
        .ToggleEvaluation(Bound<CSG>(), QGuiApplication::keyboardModifiers() & Qt::ShiftModifier);
}

CDlgRefObj::CDlgRefObj(const PageContext& context) : CDialogBase(tr("Reference Object"), context)
{
    SetHelpTopic(*this, HelpTopic::Duplicate);
    Form& form = GetForm();
    const auto target = [this] { return Bound<ObjectRef>().GetTarget(); };
    form.Line(tr("References Object"), [&] {
        form.Label("target", {}, [=] { return target() ? ToQString(target()->GetName()) : tr("None"); });
        form.Button("selectTarget", tr("Sel"), [=, this] { GetSession().SelectObject(target()); })
            .Tip(tr("Select the object that the reference shows"))
            .EnabledWhen([=] { return target() != nullptr; })
            .Narrow();
    });
    form.Check("inherit", tr("Inherit Transforms"),
               {[this] { return !Bound<ObjectRef>().GetNoInherit(); },
                [this](bool on) { Bound<ObjectRef>().SetNoInherit(!on); }},
               Change::Shape);
}

CDlgSelectParent::CDlgSelectParent(const PageContext& context) : CDialogBase({}, context)
{
    SetHelpTopic(*this, HelpTopic::SelectParent);
    Form& form = GetForm();
    form.Line({}, [&] {
        form.Button("selectParent", tr("Select Parent"), [this] { GetCommands().Execute(CommandId::SelectParent); })
            .EnabledWhen([this] { return Bound().GetParent() != nullptr; });
    });
}

} // namespace zelto
