import './documentState';
import './reader';
import './writer';
import './replaceDocument';
import './locationHash';
import './fileNames';
import './pageLinks';
import './styleSchemes';
