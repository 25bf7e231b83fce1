#pragma once

// The tree of which every screen consists.
//
// An engine draws a visible node in four steps: it enters the node's box by `toParent`
// (transform.h), draws what the kind shows, cuts at the box if the node `clips()`, and draws
// `shownChildren()` in an area that begins at `contentOrigin()`. Opacities and colours are
// multiplied on the way down. Where a cascade flag is off, the children take on nothing from
// further above either.

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "morvo/scene/geometry.h"
#include "morvo/scene/layout_rule.h"

namespace morvo {

enum class NodeKind : std::uint8_t {
    group,
    panel,
    list,
    scroll,
    page,
    image,
    button,
    toggle,
    progress,
    sprite,
    label,
    digitStrip,
    inputField,
};

/// Such as "PanelNode": the name by which documents and messages call the kind. A kind without one
/// doesn't compile.
constexpr std::string_view nameOf(NodeKind kind) {
    constexpr std::string_view names[]{
        "GroupNode", "PanelNode",       "ListNode",   "ScrollNode",   "PageNode",
        "ImageNode", "ButtonNode",      "ToggleNode", "ProgressNode", "SpriteNode",
        "LabelNode", "DigitStripLabel", "InputField"};
    return names[static_cast<std::size_t>(kind)];
}

/// What every node carries, whatever its kind.
struct NodeBase {
    std::string name;  // not unique within a screen
    Vec2 anchor;       // fractions of the node's own size
    Vec2 position;     // of the anchor, in points of the parent's content area
    Vec2 scale{1, 1};
    Vec2 rotationSkew;  // degrees clockwise; equal values turn the node
    int tag = 0;        // not unique within a screen
    std::uint8_t opacity = 255;
    bool visible = true;
    bool cascadeColor = true;  // whether the children take on this node's `tint` or `textColor`
    bool cascadeOpacity = true;
    bool touchable = false;  // whether a touch inside the node's box ends here, not under it
    bool clipping = false;   // whether the children show and are touched only inside that box
};

/// A node owns its children, which are drawn over it in the order in which they were added. It is
/// held by reference: `auto label = root.at<LabelNode>("title")` doesn't compile, since it would
/// change a copy.
class Node : public NodeBase {
  public:
    virtual ~Node() = default;
    Node& operator=(const Node&) = delete;

    NodeKind kind() const { return kind_; }

    /// A copy of the node with everything below it, to fill a list from a template node. It stands
    /// still where a timeline moves the original.
    std::unique_ptr<Node> copy() const;
    /// A copy of the node without its children.
    virtual std::unique_ptr<Node> copyAlone() const = 0;

    Node* parent() const { return parent_; }
    /// While they are walked through, none may come or go.
    std::span<const std::unique_ptr<Node>> children() const { return children_; }
    void reserveChildren(std::size_t count) { children_.reserve(count); }
    /// The child keeps the layout rule that its document gave it, also in another parent. Throws
    /// std::invalid_argument where there is no child, or this node is the child or stands below it.
    /// A child held as `std::unique_ptr<Node>` then stays with its owner; held as one of its kind,
    /// it is gone.
    Node& add(std::unique_ptr<Node>&& child);
    /// Hands over a node that stands below this one, at any depth. Throws std::invalid_argument
    /// where it doesn't.
    std::unique_ptr<Node> remove(Node& node);
    /// Destroys all children.
    void removeChildren();

    /// The nearest node of that name or tag (and kind) below this one: its own children are
    /// searched before theirs, and earlier children before later ones. Null where there is none.
    template <class Kind = Node>
    Kind* find(std::string_view wantedName) const {
        return findBelow<Kind>([=](const Node& node) { return node.name == wantedName; });
    }
    template <class Kind = Node>
    Kind* find(int wantedTag) const {
        return findBelow<Kind>([=](const Node& node) { return node.tag == wantedTag; });
    }

    /// Finds a node of that name that must be there: throws std::out_of_range, which names what is
    /// missing.
    template <class Kind = Node>
    Kind& at(std::string_view wantedName) const {
        if (Kind* found = find<Kind>(wantedName)) return *found;
        failMissing(wantedName);
    }
    template <class Kind = Node>
    void at(int) const = delete;  // 0 would be taken for a text

    const LayoutRule& layoutRule() const { return rule_; }

    /// Unscaled, in points.
    Size size() const { return rule_.size; }
    /// Gives the node another size. Everything below it answers by its layout rule, which counts
    /// from the position that the document gave it.
    void resize(Size size);
    /// The area in which the children are placed.
    virtual Size contentSize() const { return size(); }
    /// The bottom left corner of that area in the node's box.
    virtual Vec2 contentOrigin() const { return {}; }

    /// Those of the children that are seen and touched, if they are visible.
    virtual std::span<const std::unique_ptr<Node>> shownChildren() const { return children_; }
    /// Whether the node's box cuts them off. A node without a size shows them all.
    bool clips() const { return clipping && size() != Size{}; }

  protected:
    Node(NodeKind kind, Vec2 usualAnchor) : kind_(kind) { anchor = usualAnchor; }
    /// Copies the node alone, without parent and children.
    Node(const Node& other) : NodeBase(other), kind_(other.kind_), rule_(other.rule_) {}

    /// Whether a finger can drag the node's content at all, if there is more of it than shows.
    virtual bool scrolls() const { return false; }
    /// Whether the content can follow a finger that way, along one axis. All deltas are in points
    /// of the node's box.
    virtual bool follows(Vec2) const { return false; }
    virtual void drag(Vec2) {}
    /// The finger has left the screen, that far from where it touched first.
    virtual void letGo(Vec2) {}

    /// Places the children anew after the content area was given another size.
    virtual void placeChildren(Size formerArea);
    /// The child of that index has come, taken another size or moved up in place of a removed one.
    /// There is none of it where the last one was removed.
    virtual void childChanged(std::size_t index);
    virtual void childRemoved(std::size_t index);

  private:
    template <class Kind>
    friend class NodePointer;
    friend class Finger;
    friend class NodeReader;  // gives a node the layout rule that its document writes

    template <class Kind, class Matches>
    Kind* findBelow(const Matches& matches) const {
        std::vector<const Node*> parents{this};  // in the order of their distance
        for (std::size_t index = 0; index < parents.size(); ++index) {
            for (const auto& child : parents[index]->children_) {
                if (matches(*child)) {
                    if (auto* found = dynamic_cast<Kind*>(child.get())) return found;
                }
                if (!child->children_.empty()) parents.push_back(child.get());
            }
        }
        return nullptr;
    }

    [[noreturn]] void failMissing(std::string_view wantedName) const;
    std::size_t indexInParent() const;
    void setSize(Size size);

    NodeKind kind_;
    LayoutRule rule_;
    Node* parent_ = nullptr;
    std::vector<std::unique_ptr<Node>> children_;
    std::shared_ptr<const bool> life_;  // made for the first pointer to the node
};

/// Points to a node for as long as the node lives, and to none after that.
template <class Kind>
class NodePointer {
  public:
    NodePointer() = default;
    explicit NodePointer(Kind& node) : node_(&node) {
        std::shared_ptr<const bool>& life = static_cast<Node&>(node).life_;
        if (!life) life = std::make_shared<const bool>(true);
        life_ = life;
    }

    Kind* get() const { return life_.expired() ? nullptr : node_; }

  private:
    Kind* node_ = nullptr;
    std::weak_ptr<const bool> life_;
};

/// The base of every kind: supplies what follows from the kind's type.
template <class Kind, NodeKind kindOfNode, class Base = Node>
class NodeOf : public Base {
  public:
    static constexpr std::string_view kindName = nameOf(kindOfNode);

    std::unique_ptr<Node> copyAlone() const final {
        return std::make_unique<Kind>(static_cast<const Kind&>(*this));
    }

  protected:
    static constexpr Vec2 corner{0, 0};
    static constexpr Vec2 centre{0.5, 0.5};

    explicit NodeOf(Vec2 usualAnchor) : Base(kindOfNode, usualAnchor) {}
};

}  // namespace morvo
