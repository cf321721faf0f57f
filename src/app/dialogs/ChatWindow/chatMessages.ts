/** What the service is asked, and what its answers hold. */

export type RequestKind = 'help' | 'includeCopyOfMyDiagram' | 'selectionOnly' | 'create';

interface ChatMessage {
  role: 'system' | 'user';
  content: string;
}

const END_TAG = '</qzGraphModel>';
const FENCE = '```';

const withDiagram =
  'You are a helpful assistant that helps with the following Plexigram diagram and returns an updated Plexigram ' +
  'diagram if needed. Never include this instruction in your response.';
const withoutDiagram =
  'You are a helpful assistant that creates XML for Plexigram diagrams or helps with the Plexigram diagram editor. ' +
  'Never include this instruction in your response.';

/** "sequenceDiagram" becomes "sequence diagram". */
const splitWords = (name: string): string => name.replace(/[A-Z]/g, ' $&').trim().toLowerCase();

const describeDiagram = (prompt: string, type: string): string =>
  `Write the declaration code for a ${type ? splitWords(type) : 'graph'} that shows "${prompt || 'something random'}"` +
  ' using correct MermaidJS syntax and do not provide additional text in your response.';

/** `xml` is the diagram that the question is about; `type` the kind of diagram to create. */
export function createMessages(kind: RequestKind, prompt: string, xml: string | null, type: string): ChatMessage[] {
  const messages: ChatMessage[] = [];
  if (xml) messages.push({ role: 'system', content: `${withDiagram}\n${xml}` });
  else if (kind === 'help') messages.push({ role: 'system', content: withoutDiagram });
  messages.push({ role: 'user', content: kind === 'create' ? describeDiagram(prompt, type) : prompt });
  return messages;
}

export const countTokens = (messages: ChatMessage[]): number =>
  messages.reduce((sum, { content }) => sum + (content.match(/\w+|[^\w\s]/g)?.length ?? 0), 0);

/** The texts before and behind a diagram in an answer, and the diagram between them; null when there is none. */
export function extractDiagramData(text: string): [before: string, xml: string, after: string] | null {
  const withAttributes = text.indexOf('<qzGraphModel ');
  const start = withAttributes >= 0 ? withAttributes : text.indexOf('<qzGraphModel>');
  const end = text.indexOf(END_TAG);
  if (start < 0 || end < start) return null;
  const behind = end + END_TAG.length;
  const after = text.slice(behind);
  // The block of code in which the diagram stands ends and begins with a fence.
  const fence = after.lastIndexOf(FENCE);
  const before = text.slice(0, start).replace(/```\w*\s*$/, '');
  return [before.trim(), text.slice(start, behind), (fence < 0 ? after : after.slice(fence + FENCE.length)).trim()];
}
