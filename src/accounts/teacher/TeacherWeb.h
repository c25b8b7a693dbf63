/*
 * Holds the addresses of the teachers' web pages and a switch for the guide, each with an initial
 * value that a newly made Settings starts from.
 */
#pragma once

#include <string>

#include "engine/core/Record.h"

namespace accounts {

// The pages for teachers on the web.
struct TeacherWeb {
    class Settings {
    public:
        // What the deployment says under "TeacherWeb".
        static Settings Load();

        const std::string& Home() const { return home; }
        const std::string& TeacherGuide() const { return teacherGuide; }
        // TeacherGuide answers its address whatever this says, so a caller has to ask both.
        bool EnableTeacherGuide() const { return enableTeacherGuide; }
        const std::string& ContactForm() const { return contactForm; }
        const std::string& AppCatalog() const { return appCatalog; }

        std::string home = "https://school.invalid";
        std::string teacherGuide = "https://school.invalid/teacher-guide";
        bool enableTeacherGuide = true;
        std::string contactForm = "https://school.invalid/contact";
        std::string appCatalog = "https://school.invalid/apps";
        // A new setting has to be named here too, as these five are.
        ENGINE_FIELDS(home, teacherGuide, enableTeacherGuide, contactForm, appCatalog)
    };
};

}  // namespace accounts
