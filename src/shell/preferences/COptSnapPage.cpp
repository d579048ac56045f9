/*
 * Builds the page on which the snap steps are entered for each axis. A Column ties a title and a
 * range to one vector of m_options, and AddSteps makes a grid of them: the titles, a row each for
 * X, Y and Z, and a row that sets all three. The fields keep references into m_columns, so that
 * vector must not grow or shrink once they exist.
 */
#include "shell/preferences/COptSnapPage.h"

namespace zelto {
namespace {

constexpr Range kStep{0, 10'000'000, 4, 1, true};
// Starts above zero, unlike kStep, so a scale step cannot be switched off by entering 0.
constexpr Range kScaleStep{0.0001, 10'000'000, 5, 1, true};

} // namespace

COptSnapPage::COptSnapPage(PreferenceValues& values, EditSession& session)
    : PreferencePage(values, session), m_columns{
                                           {"translate", tr("Translate"), kStep, &m_options.SnapTranslate,
                                            kStep.minimum},
                                           {"scale", tr("Scale"), kScaleStep, &m_options.SnapScale, kScaleStep.minimum},
                                           {"rotate", tr("Rotate"), kStep, &m_options.SnapRotate, kStep.minimum}}
{
    Check("snapEnabled", tr("&Enabled"), m_options.SnapEnabled).Tip(tr("The same switch as Edit | Snap"));
    Grid({}, static_cast<int>(m_columns.size()), [this] { AddSteps(); }).EnabledWhen([this] {
        return m_options.SnapEnabled;
    });
    Gap();
    Note(tr(
        "Drags end on whole steps. Rotation is in degrees; a step of 0 leaves moving or rotating free on that axis."));
}

void COptSnapPage::AddSteps()
{
    const auto ifFirst = [this](const Column& column, const QString& caption) {
        // Compares addresses, so the loops must pass the columns by reference. Only the leftmost
        // column gets the caption of its row.
        return &column == &m_columns.front() ? caption : QString();
    };
    for (const Column& column : m_columns)
        Note(column.title);
    for (int axis = 0; axis < 3; ++axis) {
        const QString letter = QChar("XYZ"[axis]);
        for (Column& column : m_columns)
            Number(column.key + letter, ifFirst(column, letter + ':'), column.range, (*column.steps)[axis]);
    }
    for (Column& column : m_columns) {
        // The entered number is kept in the column and spread over the three axes. Changing a
        // single axis later does not touch it.
        const auto setAll = [&column](double step) { *column.steps = Vector3(column.all = step); };
        Number(column.key + QString("All"), ifFirst(column, tr("All:")), column.range,
               {[&column] { return column.all; }, setAll})
            .Tip(tr("Sets the three steps above"));
    }
}

} // namespace zelto
