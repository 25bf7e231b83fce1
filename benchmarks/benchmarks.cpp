// Measures all screens together. The figures that matter are the ratios: they hold on a busy
// machine too, since both of their sides are measured in the same run.

#include <benchmark/benchmark.h>
#include <expat.h>
#include <malloc.h>

#include <algorithm>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "morvo/draw/painter.h"
#include "morvo/layout/layout_loader.h"
#include "morvo/layout/string_table.h"
#include "morvo/resources/sprite_sheets.h"

namespace {

using namespace morvo;

// The globals of one file are initialised from top to bottom, and this order counts: the layouts
// are found under the root, the services need the sheets and string tables, and screens loads
// through them before main begins.
const std::filesystem::path root = MORVO_ROOT;
const std::vector<std::string> layouts = findLayouts(root);

SpriteSheets sheets(root);
const StringTable vekString1 = loadStringTable(root, "VekString1");
const StringTable vekString2 = loadStringTable(root, "VekString2");
const GameServices services{std::make_shared<ResultExtension>(), sheets, vekString1, vekString2};

// Counts the node itself too: a lone root gives 1, a root with two childless children gives 3.
std::size_t countNodes(const Node& node) {
    std::size_t count = 1;
    for (const auto& child : node.children()) count += countNodes(*child);
    return count;
}

/// Every screen, loaded and built once.
struct Screens {
    Screens() {
        for (const std::string& path : layouts) modules.push_back(&loader.load(path));
        // Taken after the modules are loaded, so that their memory is left out, and before the
        // reserve, so that the results' own array counts with the trees.
        const std::size_t before = mallinfo2().uordblks;
        results.reserve(modules.size());
        for (const LayoutModule* module : modules) results.push_back(module->create());
        bytes = mallinfo2().uordblks - before;
        for (const LayoutResult& result : results) nodes += countNodes(result.root());
    }

    // Declared before the other members and so destroyed after them; modules holds pointers to
    // what this loader returned by reference.
    LayoutLoader loader{root, services};
    std::vector<const LayoutModule*> modules;
    std::vector<LayoutResult> results;
    std::size_t bytes = 0;  // taken by all results
    std::size_t nodes = 0;
};
const Screens screens;

// One iteration builds the whole set of screens from modules loaded earlier, so its time divided
// by screens.nodes is the time for a node. Destroying the results is timed too.
void createScreens(benchmark::State& state) {
    for (auto _ : state) {
        for (const LayoutModule* module : screens.modules)
            benchmark::DoNotOptimize(module->create());
    }
}
BENCHMARK(createScreens);

// Copies the trees that the same modules built, so both times stand for the same number of nodes
// and can be divided by one another.
void copyScreens(benchmark::State& state) {
    for (auto _ : state) {
        for (const LayoutResult& result : screens.results) {
            benchmark::DoNotOptimize(result.root().copy());
        }
    }
}
BENCHMARK(copyScreens);

void loadDocuments(benchmark::State& state) {
    for (auto _ : state) {
        // A loader kept from the last iteration might answer from what it holds already. The
        // sheets and string tables in services are still shared between iterations.
        LayoutLoader loader(root, services);
        for (const std::string& path : layouts) benchmark::DoNotOptimize(&loader.load(path));
    }
}
BENCHMARK(loadDocuments);

void parseDocuments(benchmark::State& state) {
    for (auto _ : state) {
        for (const std::string& path : layouts) {
            std::ifstream file(root / (path + ".xml"), std::ios::binary);
            const std::string text{std::istreambuf_iterator<char>(file), {}};
            // No handlers are set, so expat goes through the text and hands on nothing. Together
            // with reading the file, this is what loading is measured against.
            XML_Parser const parser = XML_ParserCreate("UTF-8");
            XML_Parse(parser, text.data(), static_cast<int>(text.size()), true);
            XML_ParserFree(parser);
        }
    }
}
BENCHMARK(parseDocuments);

void drawFullestScreen(benchmark::State& state) {
    const auto fullest = std::max_element(
        screens.results.begin(), screens.results.end(), [](const auto& one, const auto& other) {
            return countNodes(one.root()) < countNodes(other.root());
        });
    // Kept for the whole loop, so pictures are decoded in its first draw and come from memory
    // after that.
    Painter painter(sheets);
    const auto picture = Cairo::ImageSurface::create(Cairo::Surface::Format::RGB24, 1136, 640);
    const Canvas canvas = Cairo::Context::create(picture);
    for (auto _ : state) painter.draw(fullest->root(), canvas);
}
BENCHMARK(drawFullestScreen)->Unit(benchmark::kMillisecond);

/// Keeps the least time of each benchmark, to set them against each other.
class Reporter final : public benchmark::ConsoleReporter {
  public:
    void ReportRuns(const std::vector<Run>& runs) override {
        ConsoleReporter::ReportRuns(runs);
        for (const Run& run : runs) {
            // Repetitions also yield aggregates such as mean and median, which must not be taken
            // for times.
            if (run.run_type != Run::RT_Iteration) continue;
            // try_emplace leaves an entry that is there already, and the start value is larger
            // than any real time. Times of 5.0, 4.2 and 4.9 thus leave 4.2.
            double& least = times_.try_emplace(run.run_name.function_name, 1e18).first->second;
            // The time is in the benchmark's own unit. That of drawFullestScreen is milliseconds,
            // so its entry can't be set against the others, which are in nanoseconds.
            least = std::min(least, run.GetAdjustedCPUTime());
        }
    }

    // Must follow a run of the four benchmarks named here, since at throws for a name without a
    // time.
    void reportRatios() const {
        const auto nodes = static_cast<double>(screens.nodes);
        std::cout << std::fixed << std::setprecision(2) << '\n'
                  << layouts.size() << " screens, " << screens.nodes << " nodes\n"
                  << "create:  " << times_.at("createScreens") / nodes << " ns a node, "
                  << times_.at("createScreens") / times_.at("copyScreens")
                  << " times a copy of the same trees\n"
                  << "load:    " << times_.at("loadDocuments") / times_.at("parseDocuments")
                  << " times the XML library alone\n"
                  << "memory:  " << static_cast<double>(screens.bytes) / nodes << " bytes a node\n";
    }

  private:
    std::map<std::string, double> times_;
};

}  // namespace

int main() {
    // Taken in turns, all benchmarks suffer alike from what else the machine does.
    std::string program = "benchmarks";
    std::string inTurns = "--benchmark_enable_random_interleaving";
    std::string repeatedly = "--benchmark_repetitions=20";
    std::string briefly = "--benchmark_min_time=0.02";
    char* arguments[] = {program.data(), inTurns.data(), repeatedly.data(), briefly.data()};
    int count = static_cast<int>(std::size(arguments));
    benchmark::Initialize(&count, arguments);
    Reporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    reporter.reportRatios();
}
