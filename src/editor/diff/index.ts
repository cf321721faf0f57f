import './diffPages';
import './patchPages';
import './patchCells';
import './resolveCrossReferences';
import './contentHash';
import './anonymize';
