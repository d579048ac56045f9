/*
 * Walks the records of a state file and replaces in place each PiSi other than 1 by a big-endian
 * 1.
 */
#include "enginehost/render/CoarseSquares.h"

#include "enginehost/render/StateRecord.h"

#include <QFile>

namespace zelto {

bool ShrinkSquares(QFile& state)
{
    constexpr char kOne[] = {0, 0, 0, 1};

    bool hasPixels = false, paintsOver = false;
    WalkRecords(state, [&](qint64 at, qint64 size) {
        const QByteArray body = state.seek(at) ? state.read(size) : QByteArray();
        const std::string_view side = SplitAttributes({body.constData(), std::size_t(body.size())})["PiSi"];
        if (side.size() != kWord)
            return;
        if (WordAt(side.data()) == 1) {
            hasPixels = true;
        } else if (state.seek(at + (side.data() - body.constData()))) {
            // The view points into body, so its distance from the start is the place to write.
            state.write(kOne, sizeof kOne);
            paintsOver |= hasPixels;
        }
    });
    return paintsOver;
}

} // namespace zelto
