# Where an installed game has its parts, and the package for Debian. The program finds them from its own place.

include(GNUInstallDirs)
string(JSON BUNDLE_ID GET ${facts} BUILD_BUNDLE_ID)
string(JSON URI_SCHEME GET ${facts} BUILD_CUSTOM_URI_SCHEME)

install(TARGETS duzavur)
# Both folders are the game's own, so neither follows the machine's architecture.
install(TARGETS video DESTINATION lib/duzavur)
install(DIRECTORY assets DESTINATION ${CMAKE_INSTALL_DATADIR}/duzavur)
install(FILES assets/AppIcons/${BUNDLE_ID}.svg RENAME duzavur.svg
    DESTINATION ${CMAKE_INSTALL_DATADIR}/icons/hicolor/scalable/apps)
foreach(entry duzavur duzavur-link)
    configure_file(cmake/desktop/${entry}.desktop ${entry}.desktop @ONLY)
    install(FILES ${PROJECT_BINARY_DIR}/${entry}.desktop DESTINATION ${CMAKE_INSTALL_DATADIR}/applications)
endforeach()

set(CPACK_GENERATOR DEB)
set(CPACK_PACKAGE_NAME duzavur)
set(CPACK_PACKAGE_CONTACT "Duzavur <duzavur@corvane.invalid>")
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "${PROJECT_DESCRIPTION}")
set(CPACK_PACKAGE_DESCRIPTION [[
A box wants to be alone, and cards lie in its way. What begins with pictures of
animals ends, ten chapters later, in real equations with letters, fractions and
brackets, and no move on the way ever breaks a rule of algebra.

The game needs neither a server nor an account. It also runs at school, for
classes and their teachers, and in a family, where each child plays for itself.]])
set(CPACK_STRIP_FILES ON)
set(CPACK_PACKAGING_INSTALL_PREFIX /usr)
set(CPACK_DEBIAN_FILE_NAME DEB-DEFAULT)
set(CPACK_DEBIAN_PACKAGE_SECTION games)
# The linked libraries, and then what is opened by its name.
set(CPACK_DEBIAN_PACKAGE_SHLIBDEPS ON)
file(STRINGS tools/packages/game.txt fonts REGEX "^fonts-")
list(JOIN fonts ", " CPACK_DEBIAN_PACKAGE_DEPENDS)
# In this order: servers that can be trusted, pages in the browser, our links, a keyring for logins, reading aloud.
set(CPACK_DEBIAN_PACKAGE_RECOMMENDS "ca-certificates, xdg-utils, desktop-file-utils, \
gnome-keyring | libkf5wallet-bin | keepassxc, speech-dispatcher")
include(CPack)
