/** Reads documents out of the files that can hold them, and writes them there: text, pictures, web pages, PDF. */

import './documentState';
import './updateDiagram';
import './descriptors';
import './reader';
import './writer';
import './replaceDocument';
import './locationHash';
import './fileNames';
import './pageLinks';
import './styleSchemes';
import './embeddedDiagrams';
import './resources';
import './printedDocuments';
import './printedFormulas';
import './pictures';
import './webPage';
import '../export';
