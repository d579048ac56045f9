#include "dialogs/panel/CurveEditPages.h"

#include "dialogs/pages/points/CDlgBezierEdit.h"
#include "dialogs/pages/points/CDlgSweepEdit.h"
#include "editing/modes/CBezierSubController.h"
#include "editing/modes/CSweepSubController.h"
#include "model/BaseObject.h"

namespace zelto {

CPropertyPageMainSweepEdit::CPropertyPageMainSweepEdit(const PageContext& context)
    : EditPage(context, std::make_unique<CSweepSubController>(context.session))
{
    auto& mode = GetMode<CSweepSubController>();
    const auto add = [this](ObjectType type, CDialogBase* dialog) {
        AddDialog(dialog, [type](const BaseObject& object) { return object.GetType() == type; });
    };
    add(ObjectType::TranslationalSweep, new CDlgTransSweepEdit(context, mode));
    add(ObjectType::RotationalSweep, new CDlgRotSweepEdit(context, mode));
    add(ObjectType::TaperingSweep, new CDlgTaperSweepEdit(context, mode));
}

CPropertyPageMainBezierEdit::CPropertyPageMainBezierEdit(const PageContext& context)
    : EditPage(context, std::make_unique<CBezierSubController>(context.session))
{
    AddDialog(new CDlgBezierEdit(context, GetMode<CBezierSubController>()));
}

} // namespace zelto
