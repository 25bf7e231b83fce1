// Times all documents together: building screens against copying the same finished trees, and
// loading the documents against the XML library alone.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <filesystem>
#include <iostream>
#include <memory>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "morvo/layout/layout_loader.h"
#include "morvo/resources/sprite_sheets.h"

namespace {

const std::filesystem::path root = MORVO_ROOT;

const std::vector<std::string> layouts = morvo::findLayouts(root);

struct Game {
    morvo::SpriteSheets sheets{root};
    morvo::StringTable vekString1{"VekString1"};
    morvo::StringTable vekString2{"VekString2"};

    morvo::LayoutLoader makeLoader() {
        return {root, {std::make_shared<morvo::ResultExtension>(), sheets, vekString1, vekString2}};
    }
};

std::size_t countNodes(const morvo::Node& node) {
    std::size_t count = 1;
    for (const auto& child : node.children()) count += countNodes(*child);
    return count;
}

/// Every screen, built once.
struct Screens {
    Screens() {
        for (const std::string& path : layouts) {
            modules.push_back(&loader.load(path));
            results.push_back(modules.back()->create());
            nodes += countNodes(results.back().root());
        }
    }

    Game game;
    morvo::LayoutLoader loader = game.makeLoader();
    std::vector<const morvo::LayoutModule*> modules;
    std::vector<morvo::LayoutResult> results;
    std::size_t nodes = 0;
};

void perNode(benchmark::State& state, std::size_t nodes) {
    state.counters["per node"] = benchmark::Counter(
        static_cast<double>(nodes),
        benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
}

void createScreens(benchmark::State& state) {
    const Screens screens;
    for (auto _ : state) {
        for (const morvo::LayoutModule* module : screens.modules) {
            benchmark::DoNotOptimize(module->create());
        }
    }
    perNode(state, screens.nodes);
}
BENCHMARK(createScreens);

void copyFinishedTrees(benchmark::State& state) {
    const Screens screens;
    for (auto _ : state) {
        for (const morvo::LayoutResult& result : screens.results) {
            benchmark::DoNotOptimize(result.root().copy());
        }
    }
    perNode(state, screens.nodes);
}
BENCHMARK(copyFinishedTrees);

void loadDocuments(benchmark::State& state) {
    Game game;
    for (auto _ : state) {
        morvo::LayoutLoader loader = game.makeLoader();
        for (const std::string& path : layouts) benchmark::DoNotOptimize(&loader.load(path));
    }
}
BENCHMARK(loadDocuments);

void parseXmlAlone(benchmark::State& state) {
    for (auto _ : state) {
        for (const std::string& path : layouts) {
            pugi::xml_document document;
            benchmark::DoNotOptimize(document.load_file((root / (path + ".xml")).c_str()));
        }
    }
}
BENCHMARK(parseXmlAlone);

}  // namespace

int main(int count, char** arguments) {
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
