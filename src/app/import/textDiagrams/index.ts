/** Diagrams from what users type: Mermaid and PlantUML texts. */
import './mermaid';
import './mermaidFiles';
import './declarations';
import './flowchart';
import './generation';
import './plantUml';
import './sourceEditing';
