/** What comes into a document from outside: files, pictures, and what is dropped or pasted. */
import './pictures';
import './resizeQuestion';
import './importXml';
