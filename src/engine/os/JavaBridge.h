#pragma once

#include <functional>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/Errors.h"

namespace engine {

class JavaObject;

// The Java object is released with the last of these.
using JavaObjectPtr = std::shared_ptr<JavaObject>;
// Java's null and void are the empty value. A function is a Runnable.
using JavaValue = std::variant<std::monostate, bool, int, std::string, JavaObjectPtr, std::function<void()>>;

// What Java threw.
ENGINE_ERROR_KIND(JavaError, Error);

// An object of Android's Java side, or a class, whose members are then the static ones.
class JavaObject {
public:
    virtual ~JavaObject() = default;

    virtual JavaValue Call(const std::string& method, std::vector<JavaValue> arguments = {}) = 0;
    virtual JavaValue Get(const std::string& field) = 0;
    virtual void Set(const std::string& field, JavaValue value) = 0;

    // For a method that must answer an object: null, or a value of another kind, is a JavaError.
    JavaObjectPtr CallForObject(const std::string& method, std::vector<JavaValue> arguments = {}) {
        const JavaValue answer = Call(method, std::move(arguments));
        const JavaObjectPtr* object = std::get_if<JavaObjectPtr>(&answer);
        if (!object || !*object) throw JavaError(method + " has answered no object");
        return *object;
    }
};

// The way to Android's Java side. Where there is none, as on Linux, no container has one: ask for it by pointer.
class JavaBridge {
public:
    virtual ~JavaBridge() = default;

    // By its full name, such as "android.os.Build$VERSION".
    virtual JavaObjectPtr Class(const std::string& name) = 0;
    virtual JavaObjectPtr CurrentActivity() = 0;
};

}  // namespace engine
