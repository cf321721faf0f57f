import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';

/** What answers put around a declaration, the most telling one first. */
const separators = ['```', '<pre>', '~~~', '%%', '(Begins)'];

const beforeDash = (text: string): string => (text.indexOf('-') > 0 ? text.slice(0, text.indexOf('-')) : text);

const statics = {
  /** The first words of the diagrams that can be drawn. What follows a dash, such as a version, doesn't count. */
  mermaidDiagramTypes: [
    ...['graph', 'flowchart', 'sequenceDiagram', 'classDiagram', 'stateDiagram', 'erDiagram', 'journey', 'gantt'],
    ...['pie', 'quadrantChart', 'requirementDiagram', 'gitGraph', 'mindmap', 'timeline', 'zenuml', 'sankey'],
    ...['xychart', 'block', 'packet', 'kanban', 'architecture', 'radar', 'treemap', 'C4Context', 'C4Container'],
    ...['C4Component', 'C4Dynamic', 'C4Deployment'],
  ],
};

/** Finds the Mermaid text in what people and services write around it; null when there is none. */
function extractMermaidDeclaration(value: string): string | null {
  const isType = (word: string): boolean => EditorUi.mermaidDiagramTypes.includes(word);
  let text = value.trim();
  if (text.startsWith('o\n\n')) text = text.slice(3);
  const separator = separators.find(mark => text.includes(mark));
  if (separator) text = text.split(separator)[1].trim();

  const lines = text.split('\n');
  const second = beforeDash(lines[1]?.trim().split(/\s/)[0] ?? '');
  if (lines[0].trim() === 'mermaid' || isType(second)) text = lines.slice(1).join('\n').trim();
  const word = text.split('\n')[0].trim().split(/\s/)[0].replace(/:$/, '');
  return isType(beforeDash(word)) ? text : null;
}

/** Documents, and people who paste answers, have the declaration in a block of code. */
export const unwrapMermaid = (ui: EditorUi, text: string): string =>
  (text.includes('```') && ui.extractMermaidDeclaration(text)) || text;

type Statics = typeof statics;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi {
    extractMermaidDeclaration: typeof extractMermaidDeclaration;
  }
  namespace EditorUi {
    let mermaidDiagramTypes: Statics['mermaidDiagramTypes'];
  }
}
Object.assign(EditorUi, statics);
EditorUi.prototype.extractMermaidDeclaration = extractMermaidDeclaration;
