/*
 * Edits a node's text in a multi-line field and writes it to the working copy as it is typed. The
 * field uses plain line feeds while the node keeps carriage return and line feed, so the text is
 * converted on the way in and on the way out. The comment and direct code pages differ from the
 * base in their title, tip and font.
 */
#include "TextureEd/pages/TextPages.h"

#include "controls/widgets/TextLinesEdit.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"
#include "materials/nodes/structure/TextNodes.h"

#include <QFontDatabase>
#include <QGridLayout>

namespace zelto {

TextPage::TextPage(const QString& title, const QString& tip, const PageHost& host) : CDlgTexData(title, host)
{
    constexpr int kLeastLines = 6;
    const auto get = [this] {
        return ToQString(static_cast<const TextNode&>(GetWorkingCopy()).text).replace("\r\n", "\n").toStdString();
    };
    m_editor = GetForm()
                   .TextLines("text", {}, kLeastLines, {get, [this](const std::string& typed) { SetText(typed); }})
                   .Tip(tip)
                   .Get();

    // Without alignment flags the layout fills the space it is given, so the editor can grow with
    // the page.
    GetForm().layout()->setAlignment(Qt::Alignment());
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Expanding);
}

void TextPage::SetText(const std::string& typed)
{
    std::string text = ToQString(typed).replace('\n', "\r\n").toStdString();
    // The size is measured after the line breaks are widened: "a", a break and "b" are three
    // characters as typed but four here.
    if (ToStoredText(text).size() > TextNode::kMaxStoredBytes)
        return Refuse(
            tr("This text is longer than the %1 bytes that can be saved with a material. Please put long code into "
               "an include file.")
                .arg(TextNode::kMaxStoredBytes));
    static_cast<TextNode&>(GetWorkingCopy()).text = std::move(text);
}

CDlgTComment::CDlgTComment(const PageHost& host)
    : TextPage(tr("Comment"),
               tr("A note for yourself. It goes into the exported text, and changes nothing in the picture."), host)
{
}

CDlgTDirectCode::CDlgTDirectCode(const PageHost& host)
    : TextPage(tr("Direct Code"),
               tr("POV-Ray text that stands in the place of a texture. Try\ntexture { pigment { bozo } }"), host)
{
    GetEditor().setFont(QFontDatabase::systemFont(QFontDatabase::FixedFont));
}

} // namespace zelto
