/*
 * Shows material nodes in a real viewer and lets tests work its widgets by key. An edit in the
 * viewer comes out as a task, which is counted and then run by the document's foreman, so Undo
 * works as usual. Show must come before Set, because the widgets are looked up in the pages on
 * display.
 */
#pragma once

#include "TextureEd/viewers/CItemViewer.h"
#include "materials/Trees.h"
#include "support/TestScene.h"
#include "support/window/FormDriver.h"

#include <QComboBox>

namespace zelto::test {

/// The pages of one material, in a window of their own.
class Pages : public testing::Test {
protected:
    struct User : RecordingUser {
        std::optional<std::string> AskFile(std::string_view, const FileSelectorType&, std::string_view,
                                           FileFlags) override
        {
            return file;
        }
        // The answer to the next file question; while it is empty, no file is chosen.
        std::optional<std::string> file;
    };

    void SetUp() override
    {
        doc.GetModel().AddViewer(viewer);
        viewer.resize(400, 900);
        ShowActive(viewer);
    }

    /// Shows the pages of `item`, which stands in `top` or else by itself.
    void Show(const TreeItemPtr& item, const TreeItemPtr& top = nullptr)
    {
        doc.GetModel().AddTopItem(top ? top : item);
        doc.GetModel().SetCurrentPosition(*doc.GetModel().FindPositionOf(*item));
        QApplication::processEvents();
    }

    /// Types into a field, chooses from a list, or without a text clicks.
    void Set(const QString& key, const QString& text = {})
    {
        // Choosing an entry in code does not emit activated, so the signal is sent by hand, as if
        // the user had picked it.
        if (auto* box = qobject_cast<QComboBox*>(&FindEditor(viewer, key))) {
            ASSERT_GE(box->findText(text), 0) << text.toStdString();
            emit box->activated(box->findText(text));
        } else if (text.isEmpty()) {
            Click(viewer, key);
        } else {
            Fill(viewer, key, text);
        }
    }

    std::string Chosen(const QString& key) { return FindEditor<QComboBox>(viewer, key).currentText().toStdString(); }
    bool IsShown(const QString& key) { return viewer.findChild<QWidget*>(key)->isVisible(); }
    int TakeSteps() { return std::exchange(steps, 0); }
    std::vector<std::string> TakeMessages() { return std::exchange(user.messages, {}); }

    TempFolder home;
    GlobalState state{home.Path()};
    User user;
    FileSelector files{state, user};
    SceneContext context{state, files, user};
    CTextureDoc doc;
    int steps = 0;
    // Declared last because it uses the document, the counter and the context, so it is also
    // destroyed before them.
    CItemViewer viewer{[this](std::unique_ptr<CTask> task) { ++steps, doc.GetForeman().AddTask(std::move(task)); },
                       context};
};

} // namespace zelto::test
