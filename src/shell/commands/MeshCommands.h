#pragma once

#include "controls/commands/CommandSet.h"

#include <QCoreApplication>

class QWidget;

namespace zelto {

class EditSession;

/// The commands that make meshes: evaluating CSG objects, converting, smoothing and subdividing.
class MeshCommands : public CommandSet {
    Q_DECLARE_TR_FUNCTIONS(MeshCommands)

public:
    MeshCommands(QWidget& window, EditSession& editor);

private:
    template <class Kind>
    Kind* GetSelected() const;

    void OnEvaluateAllCSGs();
    void OnConvertToMesh();
    void OnSmoothMesh();
    void OnSubdivideMesh();

    QWidget& m_window;
    EditSession& m_editor;
};

} // namespace zelto
