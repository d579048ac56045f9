#pragma once

#include "enginehost/render/RenderResult.h"

#include <QElapsedTimer>
#include <QFile>
#include <QRect>
#include <QStringList>

#include <optional>

class QDir;

namespace zelto {

struct RenderRequest;
class WorkFolder;

/// What one render makes in its work folder, and the way from there to where the request wants it. What cannot go
/// there stays in the work folder for good, since it may have taken hours.
class RenderOutput {
public:
    /// Once a render is over, its `state` is no longer needed, and may be closed at leisure.
    RenderOutput(const RenderRequest& request, const QString& statePlace, WorkFolder& work, QFile& state);

    /// Before povray starts. Opens its state file, with what the request continues from.
    bool Begin();
    /// Whether povray shall go on from the state file.
    bool Continues() const { return m_continues; }
    /// Why it does not, though the request asks for that and another render of the same picture was stopped.
    QStringList ExplainNewStart() const;
    /// Once povray is done. True when it has to write the picture again, from the finished state, since it had painted
    /// over what it went on from.
    bool BeginRepaint();
    bool Repaints() const { return m_repaints; }
    /// What povray shall call the picture, without an extension.
    QString GetStem() const;

    /// From time to time while povray runs. A state tells how long it took, also when this program is killed.
    void NoteTime();

    /// Of the types of pictures only PNG tells by its own end that it is whole.
    bool HasWholePng() const;
    /// Also when there shall be none. On a full disk povray writes a part of the picture, and reports success.
    bool HasWholePicture(bool diskIsFull) const;
    /// When only `region` was rendered, the picture that stands there already keeps the rest, if it has the same size.
    RenderResult Deliver(const std::optional<QRect>& region);
    /// Of an animation, all frames before `next`, which povray may be writing already.
    void DeliverFrames(const std::optional<QRect>& region, const QString& next);

    struct KeptState {
        bool isInPlace = true; ///< Or there is none.
        QString text{};        ///< What the user should know, as a paragraph.
    };
    /// Has the same render go on from here another time, or from where it had finished more. Previews have no state.
    /// Of an animation, the finished frames that could not be delivered are kept.
    KeptState KeepState();
    /// For a render whose host was killed, with all that it had finished still in that folder. False when that can't be
    /// put where it belongs.
    static bool KeepAbandonedState(const QDir& folder);

private:
    void HoldState();
    QString FindHeldState() const;
    /// Their names, the latest first. Only an animation has several.
    QStringList FindPictures() const;
    void DeliverPictures(const QStringList& names, const std::optional<QRect>& region);
    /// Tells where they stay.
    QString LeaveRefused();
    QString PlaceOf(const QString& picture) const;

    const RenderRequest& m_request;
    const QString m_statePlace;
    WorkFolder& m_work;
    QFile& m_state;
    const bool m_continues;
    bool m_repaints = false;
    qint64 m_oldStateSize = 0; // without what this render adds
    qint64 m_oldSeconds = 0;
    qint64 m_notedSeconds = -1;
    QElapsedTimer m_timer;
    QStringList m_refused; // pictures that could not be delivered
    QString m_extension;   // of povray's pictures, with the dot, once it has told
};

} // namespace zelto
