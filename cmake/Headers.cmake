# Most of a build's time goes into reading the same headers of Qt and the standard library again and again. They are
# read once instead, for three kinds of targets: core (without Qt Quick), app, and tests of the app. Only what most files use is
# worth its place here: a larger set takes longer to load than it saves. Files still include all that they need.
set(core_headers <algorithm> <array> <chrono> <cmath> <functional> <map> <memory> <optional> <string> <utility>
                 <vector> <QDateTime> <QHash> <QList> <QMap> <QObject> <QPointer> <QString> <QUrl> <QVariant>)
set(app_headers ${core_headers} <QtQml/qqmlregistration.h> <QQuickItem> <QCoro/QCoroTask>)
set(test_headers ${app_headers} <gmock/gmock.h> <gtest/gtest.h>)

file(GENERATE OUTPUT ${CMAKE_BINARY_DIR}/headers/Empty.cpp CONTENT "")
foreach(kind core app test)
    add_library(velk_${kind}_headers OBJECT ${CMAKE_BINARY_DIR}/headers/Empty.cpp)
    target_precompile_headers(velk_${kind}_headers PRIVATE ${${kind}_headers})
    set_target_properties(velk_${kind}_headers PROPERTIES AUTOMOC OFF)
    target_link_libraries(velk_${kind}_headers PRIVATE Qt6::Core)
    # ccache compares this instead of the whole result; it still looks at each header by itself
    string(SHA256 sum "${CMAKE_CXX_COMPILER_VERSION} ${CMAKE_BUILD_TYPE} ${VELK_SANITIZE} ${${kind}_headers}")
    file(GENERATE OUTPUT ${CMAKE_BINARY_DIR}/CMakeFiles/velk_${kind}_headers.dir/cmake_pch.hxx.gch.sum CONTENT ${sum})
endforeach()
# Their folders only: a definition that some targets lack would make the result useless to them
foreach(library Qt6::Gui Qt6::Qml Qt6::QmlIntegration Qt6::Quick QCoro6::Core)
    foreach(kind app test)
        target_include_directories(velk_${kind}_headers SYSTEM PRIVATE
                                   $<TARGET_PROPERTY:${library},INTERFACE_INCLUDE_DIRECTORIES>)
    endforeach()
endforeach()

target_compile_definitions(velk_test_headers PRIVATE GTEST_HAS_PTHREAD=1) # as GTest::gtest has it

# moc reads them too, for each file anew, a second at a time, and needs next to nothing of them
get_target_property(moc Qt6::moc LOCATION)
get_target_property(folders Qt6::QmlIntegration INTERFACE_INCLUDE_DIRECTORIES)
find_file(VELK_QML_MACROS qqmlintegration.h PATHS ${folders} REQUIRED)
configure_file(${CMAKE_SOURCE_DIR}/cmake/moc.h.in ${CMAKE_BINARY_DIR}/headers/moc.h @ONLY)
configure_file(${CMAKE_SOURCE_DIR}/cmake/moc.in ${CMAKE_BINARY_DIR}/headers/moc @ONLY
               FILE_PERMISSIONS OWNER_READ OWNER_WRITE OWNER_EXECUTE)

function(velk_use_headers target kind)
    target_precompile_headers(${target} REUSE_FROM velk_${kind}_headers)
    set_target_properties(${target} PROPERTIES AUTOMOC_EXECUTABLE ${CMAKE_BINARY_DIR}/headers/moc)
endfunction()
