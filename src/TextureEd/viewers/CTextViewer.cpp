/*
 * Model events end in `ShowItem`, either by way of `OnRefresh`, which looks up the material around
 * the current position, or with null, which empties the view. `ShowItem` writes the material as
 * POV-Ray text and touches the widget only when that text differs from what it showed last.
 */
#include "TextureEd/viewers/CTextViewer.h"

#include "foundation/FaintHint.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"

#include <QFontDatabase>
#include <QScrollBar>

namespace zelto {

CTextViewer::CTextViewer(FileResolver resolveFile, QWidget* parent)
    : QPlainTextEdit(parent), m_resolveFile(std::move(resolveFile))
{
    constexpr double kFontScale = 0.85;
    QFont fixed = QFontDatabase::systemFont(QFontDatabase::FixedFont);
    fixed.setPointSizeF(QFontInfo(font()).pointSizeF() * kFontScale);
    setFont(fixed);
    setReadOnly(true);
    setLineWrapMode(NoWrap);
    setPlaceholderText(tr("The material's POV-Ray text"));
    new FaintHint(*this);
}

void CTextViewer::ShowItem(const CTreeItem* item)
{
    const QString text =
        item ? ToQString(CTextureDoc::WriteMaterialPOV(*item, {.resolveFile = m_resolveFile})).trimmed() : QString();
    if (text == m_shownText)
        return;
    // Whoever watches a value change keeps it in sight.
    const bool sameMaterial = text.section('\n', 0, 0) == m_shownText.section('\n', 0, 0);
    // Read before `setPlainText`, which goes back to the top. An equal first line counts as the
    // same material; a different one starts at 0.
    const int scrolled = sameMaterial ? verticalScrollBar()->value() : 0;
    m_shownText = text;
    setPlainText(text);
    verticalScrollBar()->setValue(scrolled);
}

void CTextViewer::OnRefresh()
{
    const auto& model = static_cast<const CTextureModel&>(*GetModel());
    ShowItem(model.HasCurrentPosition() ? model.GetMaterialAt(*model.GetCurrentPosition()) : nullptr);
}

} // namespace zelto
