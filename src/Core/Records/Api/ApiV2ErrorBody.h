#pragma once

#include "Core/Records/Field.h"

//! A problem with one item of a request.
struct ApiV2ErrorIssue {
    Q_GADGET
    FIELD(int, code) = 0;
    FIELD(QString, cause);
    FIELD(QString, msg);
};

//! What the server answers with an error status.
struct ApiV2ErrorBody {
    Q_GADGET
    FIELD(int, status) = 0;
    FIELD(QString, title);
    FIELD(int, code) = 0; //!< 0 none; the areas of the app translate the others
    FIELD(QString, msg);
    FIELD(QString, traceId);
    FIELD(List<::ApiV2ErrorIssue>, issues);
};
