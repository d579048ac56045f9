#include "enginehost/render/CoarseSquares.h"

#include "enginehost/render/StateRecord.h"

#include <QFile>

namespace zelto {

bool ShrinkSquares(QFile& state)
{
    constexpr char kOne[] = {0, 0, 0, 1};

    bool hasPixels = false, paintsOver = false;
    QByteArray header, body;
    for (qint64 at = kStateHeaderSize; state.seek(at); at += header.size() + body.size()) {
        header = state.read(kRecordHeaderSize);
        const std::optional<std::size_t> length = FindBodySize({header.constData(), std::size_t(header.size())});
        if (!length || qint64(*length) > state.size() - at)
            break;
        body = state.read(qint64(*length));
        const std::string_view side = SplitAttributes({body.constData(), std::size_t(body.size())})["PiSi"];
        if (side.size() != kWord)
            continue;
        if (WordAt(side.data()) == 1) {
            hasPixels = true;
        } else if (state.seek(at + header.size() + (side.data() - body.constData()))) {
            state.write(kOne, sizeof kOne);
            paintsOver |= hasPixels;
        }
    }
    return paintsOver;
}

} // namespace zelto
