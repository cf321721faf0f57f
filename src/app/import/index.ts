/** What comes into a document from outside: files, pictures, and what is dropped or pasted. */
import './pictures';
import './resizeQuestion';
import './converters';
import './archives';
import './openLibrary';
import './importXml';
import './textCells';
import './importFile';
import './importFiles';
import './openFiles';
import './dropFrame';
import './canvasDrops';
import './windowDrops';
import './labelDrops';
import './textDiagrams';
import './csv';
import './commands';
