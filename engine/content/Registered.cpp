// What the program knows of its components, and how a template's references and operations are connected to them.
#include "engine/content/Registered.h"

#include "engine/base/Console.h"
#include "engine/content/Reading.h"

#include <unordered_map>

namespace Engine {

namespace json = boost::json;

// Fields::Wire hands this out while it is still empty. The actions it puts off share the object
// and fill it when Reading::ConnectReferences runs, and CallWired goes through the result.
struct Wiring {
    struct Call {
        BoundOperation Operation;
        std::shared_ptr<const void> Argument;  // null: the event's own
    };
    std::vector<Call> Calls;
};

namespace {

struct Registry {
    std::unordered_map<TypeKey, ComponentClass> Classes;
    // Keys and pointers look into the entries of Classes. Those stay in place when that map grows,
    // but an entry must not be erased or renamed while this map knows it.
    std::unordered_map<std::string_view, const ComponentClass*> ByName;
    // Classes may share an operation name. Equal keys keep the order of registration, and
    // BoundOperation::What points into these entries.
    std::multimap<std::string, Operation, std::less<>> Operations;
    std::vector<std::string> Faults;
};

// Filled by static objects before main, hence made on first use.
Registry& Known() {
    static Registry registry = [] {
        Registry first;  // a field may ask for a component of any class
        first.Classes[KeyOfType<Component>()] = {Unnamed, nullptr, [](const Component&) { return true; }};
        return first;
    }();
    return registry;
}

// "Row/Icon": the object is called Icon and somewhere above it is a Row.
bool IsCalled(const SceneObject& object, std::string_view path) {
    // Splits at the last slash: "Panel/Row/Icon" compares the object with "Icon", then tries
    // "Panel/Row" on its ancestors. Levels may be skipped, so an Icon in a Cell in a Row is
    // "Row/Icon" too.
    const auto slash = path.rfind('/');
    if (object.Name != path.substr(slash + 1)) return false;
    if (slash == path.npos) return true;
    for (const SceneObject* above = object.Parent(); above; above = above->Parent())
        if (IsCalled(*above, path.substr(0, slash))) return true;
    return false;
}

// Looks below the object whose reference is being connected, then below its parent and so on
// upwards, and stops at the first scope with a match. Two matches in that scope are a fault, even
// if one is closer. Callers get null after the fault is told.
SceneObject* FindNearest(std::string_view path) {
    std::vector<SceneObject*> found;
    for (SceneObject* scope = Reading::Innermost()->Object; scope && found.empty(); scope = scope->Parent())
        scope->ForEachBelow([&](SceneObject& object) {
            if (IsCalled(object, path)) found.push_back(&object);
        });
    if (found.size() == 1) return found.front();
    Fault((found.empty() ? "no object is called " : "several objects are called ") + std::string(path));
    return nullptr;
}

// Makes `reference` point to the object itself, or to its component of that class, which `chosen` may narrow.
bool Connect(const Ref<Trackable>& reference, SceneObject& object, TypeKey type,
             const ComponentClass* chosen = nullptr) {
    if (type == KeyOfType<SceneObject>()) {
        reference.PointTo(object);
        return true;
    }
    const auto known = Known().Classes.find(type);
    if (known == Known().Classes.end()) {
        Fault("the class that is wanted is not registered");
        // True although nothing was connected: false makes Fields::Reference tell that the
        // component is missing, which would be a second fault for the same field.
        return true;
    }
    Component* found = nullptr;
    for (const auto& component : object.Components()) {
        if (!known->second.Fits(*component) || (chosen && !chosen->Fits(*component))) continue;
        // The first fitting component stays the target; further ones just add the fault.
        if (found)
            Fault(object.Name + " has several components of the class that is wanted: give one an object of its own");
        else
            found = component.get();
    }
    if (found) reference.PointTo(*found);
    return found;
}

// A text needs no quotes.
std::shared_ptr<const void> ReadArgument(const Operation& operation, std::string_view text) {
    json::error_code isPlainText;
    // What parses as JSON keeps its type: 5 is a number, while Gift fails to parse and becomes the
    // text "Gift". Empty parentheses give an empty text. A text that looks like JSON, such as "5",
    // does need its quotes.
    json::value value = json::parse(text, isPlainText);
    if (isPlainText) value = text;
    const Fields::Record noFields(nullptr);
    return operation.Read(*AsValue(&value));
}

// `text`: "Operation", "Object.Operation" or "Object.Operation(argument)".
void BindOperation(Wiring& wiring, std::string_view text, TypeKey eventArgument) {
    // "Shop/List.Show(3)" has the head "Shop/List.Show", which the dot splits into the object's
    // path and "Show". The dot is sought in the head alone, so that an argument like 1.5 isn't
    // split.
    const std::string_view head = text.substr(0, text.find('('));
    const auto dot = head.rfind('.');
    const SceneObject* object = dot == head.npos ? Reading::Innermost()->Object : FindNearest(head.substr(0, dot));
    // FindNearest has already told why it found none.
    if (!object) return;
    Wiring::Call call{FindOperation(*object, head.substr(dot + 1)), nullptr};
    const Operation* operation = call.Operation.What;
    if (!operation) return Fault(std::string(text) + ": there is no such operation");
    if (head != text) {
        // Read is null if the operation takes no argument, or one whose type can't be made by
        // default.
        if (!operation->Read || !text.ends_with(')')) return Fault(std::string(text) + ": it takes no such argument");
        // The 2 stands for both parentheses: with 17 characters and a head of 14, one character is
        // read from position 15.
        call.Argument = ReadArgument(*operation, text.substr(head.size() + 1, text.size() - head.size() - 2));
    } else if (operation->ArgumentType && operation->ArgumentType != eventArgument) {
        return Fault(std::string(text) + " needs an argument");
    }
    wiring.Calls.push_back(std::move(call));
}

}  // namespace

void Register(TypeKey type, ComponentClass componentClass, std::initializer_list<Operation> operations) {
    // A type that is registered again keeps its first entry. A class whose name is taken is still
    // known by its type, so fields can refer to it though templates can't name it.
    const ComponentClass& known = Known().Classes.try_emplace(type, std::move(componentClass)).first->second;
    if (!known.Name.empty() && !Known().ByName.try_emplace(known.Name, &known).second)
        Console::Error(Known().Faults.emplace_back("two component classes are registered as " + known.Name));
    for (const Operation& operation : operations) Known().Operations.emplace(operation.Name, operation);
}

const std::vector<std::string>& RegistrationFaults() { return Known().Faults; }

const ComponentClass* FindComponentClass(std::string_view name) {
    const auto found = Known().ByName.find(name);
    return found == Known().ByName.end() ? nullptr : found->second;
}

// The order of the components on the object decides first, then the order of registration. The
// returned pointer leads into the registry, so it outlives the object.
BoundOperation FindOperation(const SceneObject& object, std::string_view name) {
    const auto [first, last] = Known().Operations.equal_range(name);
    for (const auto& component : object.Components())
        for (auto known = first; known != last; ++known)
            if (known->second.Fits(*component)) return {component.get(), &known->second};
    return {};
}

// `argument` must point to a value of the type that was given to Fields::Wire, because
// Operation::Call casts it unchecked. BindOperation has compared the types. An argument written in
// the template goes before the event's.
void CallWired(const Wiring& wiring, const void* argument) {
    for (const auto& [operation, own] : wiring.Calls)
        if (Component* target = operation.Target.Get()) operation.What->Call(*target, own ? own.get() : argument);
}

Ref<Trackable> Fields::Reference(const Value& name, TypeKey type, Part part) {
    if (IsNull(name)) return {};  // an empty place in a list, or a part that `use` brought and that is not wanted
    std::string path = Make<std::string>(name);
    if (!IsText(name)) return {};
    // The reference is returned before it points anywhere, since the object it names may come
    // later in the file and not be made yet.
    const auto reference = Ref<Trackable>::Ahead();
    Afterwards([reference, path = std::move(path), type, part] {
        // "Row/Icon:Image" looks for the object "Row/Icon" and takes its component of the class
        // Image. This narrows the choice where several components fit the field's type.
        const auto colon = path.find(':');
        const ComponentClass* chosen = colon == path.npos ? nullptr : FindComponentClass(path.substr(colon + 1));
        if (colon != path.npos && !chosen) return Fault(path + ": there is no such class");
        SceneObject* object = FindNearest(std::string_view(path).substr(0, colon));
        // An optional part may lack the component without a fault, but its object must still
        // exist.
        if (object && !Connect(reference, *object, type, chosen) && part == Part::Required)
            Fault(path + " has no component of the class that is wanted");
    });
    return reference;
}

Ref<Trackable> Fields::OnSameObject(TypeKey type) {
    SceneObject* object = ObjectBeingFilled();
    if (!object) return {};
    const auto reference = Ref<Trackable>::Ahead();
    // The result of Connect is ignored: without a fitting component the reference stays unset and
    // no fault is told here.
    Afterwards([reference, object, type] { Connect(reference, *object, type); });
    return reference;
}

std::shared_ptr<const Wiring> Fields::Wire(const Value& operations, TypeKey argumentType) {
    auto wiring = std::make_shared<Wiring>();
    for (const Value* operation : Items(&operations)) {
        std::string text = Make<std::string>(*operation);
        if (IsText(*operation))
            Afterwards([wiring, text = std::move(text), argumentType] { BindOperation(*wiring, text, argumentType); });
    }
    return wiring;
}

}  // namespace Engine
