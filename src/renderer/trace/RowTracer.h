#pragma once

#include "renderer/scene/TraceCounters.h"
#include "renderer/vextral2.h"

namespace vextral {

struct EyeSample;
struct RayContext;
struct RtColor;

/// One thing to tell the caller, with the work that went into it.
struct Report {
    enum class Kind {
        Sample, ///< a pixel with its depth
        Color,  ///< the final color of a pixel that was reported before
        RowEnd, ///< time to ask whether to go on
    };

    Kind kind;
    int column, row;
    float depth;
    PixelCounters work;
    PixelRecord record;
};

/// Takes the reports of a row. Each function takes over the context's counters, and is false when the row shall end.
class ReportSink {
public:
    bool AddSample(RayContext& context, int column, int row, const EyeSample& sample);
    bool AddColor(RayContext& context, int column, int row, const RtColor& color);
    bool EndRow(RayContext& context);

protected:
    ~ReportSink() = default;

    /// Room for the next report, which Commit then sends on its way.
    virtual Report& Next() = 0;
    virtual bool Commit() = 0;

private:
    Report& Begin(Report::Kind kind, RayContext& context, int column, int row);
};

/// A way to trace a picture row by row. What a row reports depends on nothing but its number.
class RowTracer {
public:
    virtual int RowCount() const = 0;

    /// Called first: at most this many consecutive rows will be under way at once.
    virtual void ExpectRowsAtOnce(int) {}

    /// Rows are begun in order, on any thread, each with a fresh context.
    virtual void TraceRow(RayContext& context, int row, ReportSink& sink) = 0;

    /// Rows under way may never end now: wakes those that wait for them. Called from any thread.
    virtual void GiveUp() {}

protected:
    ~RowTracer() = default;
};

} // namespace vextral
