/*
 * Lets the user choose the font of a text, type its words and set its depth and offset. Both ways
 * to pick a font, a file prompt and a list of installed fonts, end in UseFont, which shortens the
 * path where it can, refuses one too long to save and commits the rest. A validator holds the
 * typed words to the same number of bytes. Font problems show up as a label that follows the font
 * state.
 */
#include "dialogs/pages/kinds/CDlgTrueType.h"

#include "controls/HelpTopic.h"
#include "controls/Icons.h"
#include "controls/Keyboard.h"
#include "controls/user/ApplicationCursors.h"
#include "controls/widgets/CCtrlBitmapButton.h"
#include "dialogs/prompts/CDlgFontChooser.h"
#include "editing/EditSession.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "model/file/SceneFormat.h"
#include "model/objects/TrueType.h"

#include <QLabel>
#include <QLineEdit>
#include <QValidator>
#include <filesystem>

namespace zelto {

namespace {

/// Takes no more than a scene file holds.
class StoredTextValidator final : public QValidator {
public:
    using QValidator::QValidator;

    // The limit counts UTF-8 bytes, not characters, so an "é" uses up two. Invalid makes the line
    // edit refuse the input at once instead of cutting it later.
    State validate(QString& text, int&) const override
    {
        return text.toStdString().size() <= mdl::kMaxStringBytes ? Acceptable : Invalid;
    }
};

/// The bare name when that leads to this very file: the scene then also opens where the font lies elsewhere.
std::string ShortestFontName(const FileSelector& files, const std::string& path)
{
    const std::string name = FileNameOf(path);
    // With an error code, equivalent returns false on failure instead of throwing, so a name that
    // leads nowhere keeps the full path.
    std::error_code ignored;
    return std::filesystem::equivalent(files.ResolveFile(FileKind::TrueTypeFont, name), path, ignored) ? name : path;
}

} // namespace

CDlgTrueType::CDlgTrueType(const PageContext& context) : CDialogBase(tr("TrueType Parameters"), context)
{
    SetHelpTopic(*this, HelpTopic::Text);
    Form& form = GetForm();
    AddFontRows();
    AddTextRow();
    form.Check("remap", tr("Remap"), Field(&TrueType::GetRemap, &TrueType::SetRemap))
        .Tip(tr("Send the characters through the character mapping when the scene is rendered"));
    form.Number("depth", tr("Extrusion depth:"), {0, 1000, 3, 1}, Field(&TrueType::GetDepth, &TrueType::SetDepth),
                Change::Shape);
    for (const int axis : {0, 1}) {
        // The offset is written as a whole, so the current one is read first and a single
        // component replaced: setting Y to 0.4 on (0.2, 0, 0) gives (0.2, 0.4, 0).
        const auto set = [this, axis](double value) {
            Vector3 offset = Bound<TrueType>().GetOffset();
            offset[axis] = value;
            Bound<TrueType>().SetOffset(offset);
        };
        form.Number(axis == 0 ? "offsetX" : "offsetY", axis == 0 ? tr("Offset in X:") : tr("Offset in Y:"),
                    {-10, 10, 3, 0.2}, {[this, axis] { return Bound<TrueType>().GetOffset()[axis]; }, set},
                    Change::Shape);
    }
}

void CDlgTrueType::AddFontRows()
{
    using enum TrueType::FontState;
    Form& form = GetForm();
    form.Line({}, [&] {
        form.Label("fontFile", tr("File:"), [this] {
            const std::string& file = Bound<TrueType>().GetFontFile();
            return file.empty() ? "-" : ToQString(FileNameOf(file));
        });
        const auto file = form.Custom("browse", {}, new CCtrlBitmapButton(Icon("file-open"), tr("Choose a font file")));
        connect(file.Get(), &QToolButton::clicked, this, &CDlgTrueType::ChooseFile);
        const auto font = form.Custom("font", {}, new CCtrlBitmapButton(Icon("font"), tr("Choose an installed font")));
        connect(font.Get(), &QToolButton::clicked, this, &CDlgTrueType::ChooseFont);
    });
    form.Label("fontState", {},
               [this] {
                   // Any state other than Ready and Unreadable is reported as missing.
                   return Bound<TrueType>().GetFontState() == Unreadable ? tr("The font can't be read.")
                                                                         : tr("The font is missing.");
               })
        .ShownWhen([this] { return Bound<TrueType>().GetFontState() != Ready; });
}

void CDlgTrueType::AddTextRow()
{
    const Binding<std::string> text{[this] { return Bound<TrueType>().GetText(); },
                                    [this](const std::string& words) { Bound<TrueType>().SetText(words); }};
    QLineEdit* edit = nullptr;
    GetForm().Line({}, [&] { edit = GetForm().Text("text", tr("Text:"), text, Change::Shape).Get(); });
    // The edit is the validator's parent and deletes it.
    edit->setValidator(new StoredTextValidator(edit));
    connect(edit, &QLineEdit::returnPressed, this, [this, edit] {
        if (GetSession().GetState().LeaveEditOnOK)
            edit->clearFocus();
    });
}

void CDlgTrueType::ChooseFile()
{
    std::string path = Bound<TrueType>().GetFontFile();
    if (GetSession().GetContext().files.PromptForFilename(path, prompts::kSelectFont, FileMustExist))
        UseFont(path);
}

void CDlgTrueType::ChooseFont()
{
    // Puts words still being typed into the object, so that the chooser gets the current text.
    CommitTyping();
    const TrueType& text = Bound<TrueType>();
    CDlgFontChooser chooser(ListInstalledFonts(), text.GetFontFile(), ToQString(text.GetText()), this);
    if (chooser.exec() == QDialog::Accepted && !chooser.GetChosenPath().empty())
        UseFont(chooser.GetChosenPath());
}

void CDlgTrueType::UseFont(const std::string& path)
{
    // The page may hold no object by the time a dialog returns, and the code below needs one.
    if (!IsBound())
        return;
    TrueType& text = Bound<TrueType>();
    const std::string name = ShortestFontName(GetSession().GetContext().files, path);
    // Measured after shortening: a long path passes if its bare name leads to the same file.
    if (name.size() > mdl::kMaxStringBytes) {
        GetUser().Tell(
            tr("The path of this font is too long to be saved. Copy it into the Fonts folder.").toStdString(),
            MessageIcon::Error);
    } else if (name != text.GetFontFile() || text.GetFontState() != TrueType::FontState::Ready) {
        // Picking the font already in use does nothing while it is ready; if it is missing or
        // unreadable, the same name is set again to give it another try.
        const WaitCursor wait;
        GetForm().Commit(Change::Shape, [&] { text.SetFontFile(name); });
    }
}

} // namespace zelto
