/** Readers and writers of other programs' formats. They are large and load when one is first needed. */
import './graphml';
import './lucidchart';
import './miro';
import './svg/vsd';
import './vsdx/export';
import './vsdx/import';
