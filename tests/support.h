/*
 * Supplies the services that layouts need, held together in TestGame, so that a test can load a
 * layout from a string or pass services() to a loader of its own.
 */
#pragma once

// A game around the layouts under test, and layouts written where a test needs them.

#include <memory>
#include <string>
#include <vector>

#include "morvo/layout/document/document_reader.h"
#include "morvo/layout/layout_module.h"
#include "morvo/layout/string_table.h"
#include "morvo/resources/frame_cache.h"

namespace morvo {

struct RecordingFrameCache final : FrameCache {
    // Keeps the paths in call order, duplicates included.
    void registerSheet(const std::string& sheetPath) override { registered.push_back(sheetPath); }
    std::vector<std::string> registered;
};

struct TestGame {
    RecordingFrameCache frameCache;
    StringTable vekString1{"VekString1"};
    StringTable vekString2{"VekString2"};
    TextMeasurer* textMeasurer = nullptr;
    std::shared_ptr<const ResultExtension> resultExtension = std::make_shared<ResultExtension>();

    GameServices services() {
        return {resultExtension, frameCache, vekString1, vekString2, textMeasurer};
    }
    // Uses textMeasurer twice, for reading the document and within the services, so a test sets it
    // before this call.
    LayoutModule load(const std::string& document) {
        return {readDocument(document, "test.xml", textMeasurer), services()};
    }
};

}  // namespace morvo
