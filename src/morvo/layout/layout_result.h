#pragma once

// What a layout gives the screen logic.

#include <algorithm>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "morvo/layout/game_services.h"
#include "morvo/scene/node.h"
#include "morvo/scene/timeline.h"

namespace morvo {

struct LayoutPlan;

/// A record keyed by text. It always holds `root` and `animation`. Of a document with
/// `exposed="true"` it also holds the clip and every node under its name, the last one of a name
/// that repeats; in all others, `root().at` finds a node.
///
/// The result owns the screen; what its fields hold are references into it.
class LayoutResult {
  public:
    struct Field {
        std::string_view name;
        std::variant<NodePointer<Node>, ScreenTimeline*, Clip*> value;
    };
    using FieldNames = std::vector<std::string>;

    const ResultExtension& extension() const { return *extension_; }

    Node& root() const& { return *root_; }
    ScreenTimeline& animation() const& { return *animation_; }
    /// The screen would end with the result, as in `Node& root = module.create().root()`.
    void root() const&& = delete;
    void animation() const&& = delete;

    /// The field of that name, where it holds a `Type` that still lives; null where it does not.
    template <class Type>
    Type* field(std::string_view name) const&;
    template <class Type>
    void field(std::string_view name) const&& = delete;

    /// In the order in which the fields were first stored.
    FieldNames fieldNames() const {
        FieldNames names;
        for (const Field& field : fields_) {
            const bool isKnown = std::find(names.begin(), names.end(), field.name) != names.end();
            if (!isKnown) names.emplace_back(field.name);
        }
        return names;
    }

    /// Hands the tree over, once, to be added to another node. A field stays valid as long as its
    /// node lives, and so does `root()`; the timeline stays with the result.
    std::unique_ptr<Node> takeRoot() { return std::move(ownedRoot_); }

  private:
    friend class LayoutModule;  // fills it while it builds the screen

    LayoutResult(std::shared_ptr<const ResultExtension> extension,
                 std::shared_ptr<const LayoutPlan> plan)
        : extension_(std::move(extension)), plan_(std::move(plan)) {}

    std::shared_ptr<const ResultExtension> extension_;
    std::shared_ptr<const LayoutPlan> plan_;  // holds the names of the fields
    std::vector<Field> fields_;               // of a name that repeats, the last one counts
    std::unique_ptr<ScreenTimeline> animation_;
    std::unique_ptr<Node> ownedRoot_;
    Node* root_ = nullptr;
};

template <class Type>
Type* LayoutResult::field(std::string_view name) const& {
    const auto field = std::find_if(fields_.rbegin(), fields_.rend(),
                                    [name](const Field& other) { return other.name == name; });
    if (field == fields_.rend()) return nullptr;
    if constexpr (std::is_base_of_v<Node, Type>) {
        const auto* node = std::get_if<NodePointer<Node>>(&field->value);
        return node ? dynamic_cast<Type*>(node->get()) : nullptr;
    } else {
        const auto* value = std::get_if<Type*>(&field->value);
        return value ? *value : nullptr;
    }
}

}  // namespace morvo
