/** Finds out how two versions of a document differ, and applies such differences to a third one. */

import './diffPages';
import './patchPages';
import './cellOperations';
import './resolveCrossReferences';
import './contentHash';
import './anonymize';
