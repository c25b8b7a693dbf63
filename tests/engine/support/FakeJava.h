#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/os/JavaBridge.h"

namespace test {

// An Android that writes down what is asked of it, as "activity.getWindow()" or "android.os.Build$VERSION.SDK_INT".
// Left alone, every member answers an object that bears the member's name, and a Runnable is run at once.
class FakeJava : public engine::JavaBridge {
public:
    engine::JavaObjectPtr Class(const std::string& name) override { return std::make_shared<Object>(*this, name); }
    engine::JavaObjectPtr CurrentActivity() override { return Class("activity"); }

    // By the member's name. It may throw.
    std::map<std::string, std::function<engine::JavaValue()>> answers;
    std::vector<std::string> calls;
    int objectsHeld = 0;

private:
    struct Object : engine::JavaObject {
        Object(FakeJava& home, std::string objectName) : java(home), name(std::move(objectName)) { ++java.objectsHeld; }
        ~Object() override { --java.objectsHeld; }

        engine::JavaValue Call(const std::string& method, std::vector<engine::JavaValue> arguments) override {
            std::string list;
            for (const engine::JavaValue& argument : arguments) list += (list.empty() ? "" : ", ") + TextOf(argument);
            java.calls.push_back(name + "." + method + "(" + list + ")");
            for (const engine::JavaValue& argument : arguments) {
                if (const auto* runnable = std::get_if<std::function<void()>>(&argument)) (*runnable)();
            }
            return java.Answer(method);
        }

        engine::JavaValue Get(const std::string& field) override {
            java.calls.push_back(name + "." + field);
            return java.Answer(field);
        }

        void Set(const std::string& field, engine::JavaValue value) override {
            java.calls.push_back(name + "." + field + " = " + TextOf(value));
        }

        FakeJava& java;
        std::string name;
    };

    static std::string TextOf(const engine::JavaValue& value) {
        if (const auto* flag = std::get_if<bool>(&value)) return *flag ? "true" : "false";
        if (const auto* number = std::get_if<int>(&value)) return std::to_string(*number);
        if (const auto* text = std::get_if<std::string>(&value)) return '"' + *text + '"';
        if (const auto* object = std::get_if<engine::JavaObjectPtr>(&value)) return static_cast<Object&>(**object).name;
        return std::holds_alternative<std::monostate>(value) ? "null" : "runnable";
    }

    engine::JavaValue Answer(const std::string& member) {
        return answers.contains(member) ? answers.at(member)() : Class(member);
    }
};

}  // namespace test
