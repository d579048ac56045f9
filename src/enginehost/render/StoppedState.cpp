#include "enginehost/render/StoppedState.h"

#include "enginehost/render/RenderRequest.h"
#include "foundation/files/PlainFile.h"

#include <QCryptographicHash>

namespace zelto {
namespace {

constexpr qint64 kMarkAt = 32;

QByteArray MarkOf(const RenderRequest& request)
{
    return QCryptographicHash::hash(request.layout.toUtf8(), QCryptographicHash::Sha256);
}

} // namespace

bool MarkStoppedState(QFile& state, const RenderRequest& request)
{
    const QByteArray mark = MarkOf(request);
    return state.size() >= kMarkAt + mark.size() && state.seek(kMarkAt) && state.write(mark) == mark.size() &&
           state.flush();
}

bool StoppedStateFits(const RenderRequest& request)
{
    const QByteArray mark = MarkOf(request);
    PlainFile state(request.StatePath());
    return state.OpenToRead() && state.seek(kMarkAt) && state.read(mark.size()) == mark;
}

} // namespace zelto
