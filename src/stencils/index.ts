/** The families of shapes for special notations, a file or folder each. They register what styles name. */
import './basic';
import './arrows2';
import './flowchart';
import './dataFlow';
import './c4';
import './uml25';
import './er';
import './bpmn';
