/*
 * Keeps a list of questions and answers, and posts each question by itself: earlier ones aren't
 * sent along. `send` passes the typed text to `addMessage`, which collects the cells for the
 * chosen kind and waits for the reply. `showAnswer` then looks for diagram XML, next for a Mermaid
 * declaration, and otherwise shows plain text. Nothing enters the diagram until a button is
 * clicked; the ids that were sent are kept until then, since they limit what `applyDiagram` may
 * delete. Changes of model and selection update the kinds on offer while the window is visible.
 */
import sendIcon from '@tabler/icons/outline/send.svg?raw';
import { qzCodec } from '../../../core/io/qzCodec';
import { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { createIconButton } from '../../../editor/dialogs/iconButton';
import { ToolWindow } from '../../../editor/dialogs/ToolWindow';
import { diffCells } from '../../../editor/diff/diffCells';
import { DIFF_REMOVE, DIFF_UPDATE } from '../../../editor/diff/patchFormat';
import { DiagramPage } from '../../../editor/pages';
import { createDialogButton } from '../../../editor/ui/dialogParts';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi';
import { explainError } from '../../../editor/ui/explainError';
import { insertDrawing } from '../../import/drawings';
import { countTokens, createMessages, extractDiagramData, type RequestKind } from './chatMessages';

/**
 * In milliseconds, thus two minutes for each request.
 */
const TIMEOUT = 120_000;

const kinds: RequestKind[] = ['help', 'includeCopyOfMyDiagram', 'selectionOnly', 'create'];
const diagramTypes = [
  ...['flowchart', 'sequenceDiagram', 'classDiagram', 'stateDiagram', 'entityRelationshipDiagram', 'ganttChart'],
  ...['mindmap', 'timeline', 'userJourney', 'pieChart'],
];

const text = (key: string): string => qzResources.get(key);

/** Sends questions to a service that answers them and draws diagrams. The deployment says where it is. */
export class ChatWindow extends ToolWindow {
  /**
   * What the user chose last. `updateType` may show another kind for a while but leaves this
   * alone, so the choice comes back once it makes sense again.
   */
  lastType: RequestKind = 'includeCopyOfMyDiagram';
  readonly typeSelect = document.createElement('select');
  readonly diagramType = document.createElement('select');
  readonly inp = document.createElement('textarea');
  private readonly list = document.createElement('div');
  /**
   * Shared by all requests of the window. It is aborted when the window is destroyed and can't be
   * used after that.
   */
  private readonly requests = new AbortController();
  /**
   * A field rather than a method, so that the very same function can be added and removed as a
   * listener. It does nothing while the window is hidden; the listener for showing it catches up.
   */
  private readonly update = (): void => {
    if (this.window.isVisible()) this.updateType();
  };

  constructor(editorUi: EditorUi, x: number, y: number, width: number, height: number) {
    super(editorUi, text('chatWindowTitle'), x, y, width, height, {
      minimumSize: [240, 200],
      onDestroy: () => {
        this.requests.abort();
        const { graph } = editorUi.editor ?? {};
        for (const source of [graph?.selectionModel, graph?.model]) source?.removeListener(this.update);
      },
    });
    const { content, diagramType, inp, list, typeSelect } = this;
    content.classList.add('geChatWindow');
    list.className = 'geChatList';
    list.role = 'log';
    typeSelect.append(...kinds.map(kind => new Option(text(kind === 'help' ? 'generalHelp' : kind), kind)));
    typeSelect.ariaLabel = text('type');
    typeSelect.addEventListener('change', () => {
      this.lastType = typeSelect.value as RequestKind;
      this.updateDropdowns();
    });
    diagramType.append(...diagramTypes.map(type => new Option(text(type), type)));
    diagramType.ariaLabel = text('diagramKind');
    inp.rows = 2;
    inp.addEventListener('keydown', event => {
      // Shift+Enter is left to the browser, which starts a new line.
      if (event.key !== 'Enter' || event.shiftKey) return;
      event.preventDefault();
      this.send();
    });

    const selects = document.createElement('div');
    selects.className = 'geChatKinds';
    selects.append(typeSelect, diagramType);
    const prompt = document.createElement('div');
    prompt.className = 'geChatPrompt';
    prompt.append(
      inp,
      createIconButton(sendIcon, text('send'), () => this.send()),
    );
    content.append(list, selects, prompt);

    const { graph } = editorUi.editor;
    graph.selectionModel.addListener(qzEvent.CHANGE, this.update);
    graph.model.addListener(qzEvent.CHANGE, this.update);
    this.window.addListener(qzEvent.SHOW, this.update);
    // Called directly, because `update` would do nothing if the window isn't visible yet.
    this.updateType();
  }

  focus(): void {
    this.inp.focus();
  }

  /** Offers what makes sense with the present diagram and selection. */
  updateType(): void {
    const { editorUi, typeSelect } = this;
    // Where the method doesn't exist, the diagram counts as filled.
    const isEmpty = (editorUi as { isDiagramEmpty?(): boolean }).isDiagramEmpty?.() ?? false;
    const isUnavailable: Partial<Record<RequestKind, boolean>> = {
      selectionOnly: editorUi.editor.graph.isSelectionEmpty(),
      includeCopyOfMyDiagram: isEmpty,
    };
    for (const option of typeSelect.options) option.disabled = !!isUnavailable[option.value as RequestKind];
    // The order of the two steps matters. With nothing selected in an empty diagram,
    // 'selectionOnly' becomes 'includeCopyOfMyDiagram' and that becomes 'help'; the other way
    // round, a disabled kind would end up chosen.
    let type = this.lastType;
    if (type === 'selectionOnly' && isUnavailable.selectionOnly) type = 'includeCopyOfMyDiagram';
    if (type === 'includeCopyOfMyDiagram' && isEmpty) type = 'help';
    // A value set by code fires no change event: `lastType` stays as it is, and the dropdowns have
    // to be updated explicitly.
    typeSelect.value = type;
    this.updateDropdowns();
  }

  updateDropdowns(): void {
    const isCreating = this.typeSelect.value === 'create';
    this.diagramType.hidden = !isCreating;
    this.inp.placeholder = this.inp.ariaLabel = text(isCreating ? 'describeYourDiagram' : 'askMeAnything');
  }

  private send(): void {
    const prompt = this.inp.value.trim();
    // A diagram can be created without a description, as the request then asks for something
    // random.
    if (!prompt && this.typeSelect.value !== 'create') return;
    this.inp.value = '';
    this.addMessage(prompt);
  }

  /** Shows the question, and the answer once it is there. */
  async addMessage(prompt: string): Promise<void> {
    // Read before the first wait, so that switching the dropdown later doesn't affect this
    // question.
    const kind = this.typeSelect.value as RequestKind;
    const question = this.addBubble('geChatQuestion');
    question.textContent = prompt || text(this.diagramType.value);
    question.title = text('askAgain');
    // A click only puts the question back into the field, where it can be changed before it is
    // sent.
    question.addEventListener('click', () => {
      this.inp.value = prompt;
      this.inp.focus();
    });
    const answer = this.addBubble('geChatAnswer');
    const image = document.createElement('img');
    image.alt = text('loading');
    image.src = Editor.spinImage;
    answer.append(image);
    answer.scrollIntoView({ block: 'nearest' });
    try {
      // These are the ids at the time of the question. The diagram may change before the user
      // applies the answer, so they can't be worked out again later.
      const cells = this.getSentCells(kind);
      const messages = createMessages(kind, prompt, cells && this.writeCells(cells), this.diagramType.value);
      EditorUi.logEvent({ category: 'CHAT', action: kind, label: `tokens_${countTokens(messages)}` });
      const reply = await this.request(messages);
      answer.replaceChildren();
      this.showAnswer(answer, reply, cells);
    } catch (error) {
      // The window has been destroyed, so there is no place left to show an error.
      if (this.requests.signal.aborted) return;
      // `AbortSignal.timeout` aborts with an error of this name, which tells a slow service from
      // other failures.
      const isLate = (error as Error).name === 'TimeoutError';
      answer.textContent = `${text('error')}: ${isLate ? text('timeout') : explainError(error)}`;
      answer.classList.add('geChatError');
    }
    answer.scrollIntoView({ block: 'nearest' });
  }

  private addBubble(className: string): HTMLElement {
    const bubble = document.createElement('div');
    bubble.className = `geChatBubble ${className}`;
    this.list.append(bubble);
    return bubble;
  }

  /**
   * Gives the text of the first choice and throws in all other cases. The request ends early when
   * the window is destroyed or the time is up, whichever comes first.
   */
  private async request(messages: object[]): Promise<string> {
    const answer = await fetch(CHAT_URL, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ model: Editor.gptModel, messages }),
      signal: AbortSignal.any([this.requests.signal, AbortSignal.timeout(TIMEOUT)]),
    });
    // A body that isn't JSON becomes null, so that the error below can still name the status.
    const body = await answer.json().catch(() => null);
    const reply = body?.choices?.[0]?.message?.content;
    if (answer.ok && typeof reply === 'string') return reply;
    throw new Error(body?.error?.message ?? `${text('noResponse')} (${answer.status})`);
  }

  // The diagram

  /** The cells that go along, by id; null when the question isn't about the diagram. */
  private getSentCells(kind: RequestKind): Set<string> | null {
    if (kind !== 'includeCopyOfMyDiagram' && kind !== 'selectionOnly') return null;
    const { model, selectionModel } = this.editorUi.editor.graph;
    // A cell also counts as selected when one of its ancestors is: with a group selected, its
    // children go along. The climb ends at a null parent.
    const isSelected = (cell: qzCell | null): boolean =>
      !!cell && (selectionModel.isSelected(cell) || isSelected(model.getParent(cell)));
    // The root and the layers go along even when they aren't selected, since they hold the other
    // cells and `applyDiagram` compares the id of the root.
    const isSent = (cell: qzCell): boolean =>
      kind === 'includeCopyOfMyDiagram' || cell === model.root || model.isLayer(cell) || isSelected(cell);
    return new Set(
      model
        .getDescendants(model.root)
        .filter(isSent)
        .map(cell => cell.getId()!),
    );
  }

  private writeCells(ids: Set<string>): string {
    const codec = new qzCodec();
    // Cells outside the set are skipped while encoding; objects of other kinds are written as
    // usual.
    codec.isObjectIgnored = object => object instanceof qzCell && !ids.has(object.getId()!);
    return qzUtils.getXml(codec.encode(this.editorUi.editor.graph.model));
  }

  private showAnswer(answer: HTMLElement, reply: string, sent: Set<string> | null): void {
    const { editorUi } = this;
    const parts = extractDiagramData(reply);
    const declaration = parts ? null : editorUi.extractMermaidDeclaration(reply);
    const buttons = document.createElement('div');
    buttons.className = 'geChatButtons';
    const addButton = (key: string, run: () => void): void => {
      const button = createDialogButton(text(key), () => editorUi.tryAndHandle(run));
      button.classList.add('gePrimaryBtn');
      button.title = text(key);
      buttons.append(button);
    };
    if (parts) {
      const [before, xml, after] = parts;
      // Applying needs cells that went along. For the kinds 'help' and 'create' there are none, so
      // the diagram can only be inserted.
      if (sent) addButton('apply', () => this.applyDiagram(xml, sent));
      addButton('insertDiagram', () => this.insertDiagram(xml));
      answer.append(...[before, after].filter(Boolean).map(createParagraph));
    } else if (declaration) {
      addButton('insertDiagram', () => this.insertMermaid(declaration));
      answer.append(createParagraph(declaration));
    } else {
      answer.append(createParagraph(reply));
    }
    // In a diagram that can't be edited, the answer is shown without buttons.
    if (buttons.childElementCount && editorUi.editor.graph.isEnabled()) answer.append(buttons);
  }

  private insertDiagram(xml: string): void {
    const { x, y } = this.editorUi.editor.graph.getFreeInsertPoint();
    this.editorUi.selectInserted(this.editorUi.importXml(xml, x, y, true));
  }

  /** Changes the cells that went along into those of the answer; all others stay. */
  private applyDiagram(xml: string, sent: Set<string>): void {
    const { editorUi } = this;
    const { graph } = editorUi.editor;
    const node = qzUtils.parseXml(`<diagram>${xml}</diagram>`).documentElement;
    const page = editorUi.updatePageRoot(new DiagramPage(node));
    // Another root means that the answer isn't a changed copy of this diagram. Comparing the two
    // would make no sense, so it is inserted beside what is there.
    if (page.root!.getId() !== graph.model.root.getId()) {
      this.insertDiagram(xml);
      return;
    }
    const patch = diffCells(graph.model.root, page.root!);
    // A cell that wasn't sent is absent from the answer for that reason alone. If only `a` of `a`,
    // `b` and `c` was sent and the answer lacks all three, just `a` is removed. Cells drawn since
    // the question stay as well.
    patch[DIFF_REMOVE] = patch[DIFF_REMOVE]?.filter(id => sent.has(id));
    // Between cells that didn't go along, the order says nothing.
    if (graph.model.getDescendants(graph.model.root).length > sent.size) {
      // A cell that moves to another parent keeps its place in the order, as that belongs to the
      // move.
      for (const change of Object.values(patch[DIFF_UPDATE] ?? {})) if (!change.parent) delete change.previous;
    }
    // One transaction makes the whole patch a single change of the model.
    transaction(graph.model, () => editorUi.patchPage(editorUi.currentPage!, patch));
  }

  /** Inserts a diagram as shapes where that is possible, else as a picture that can be edited as text. */
  private insertMermaid(declaration: string): void {
    const { editorUi } = this;
    // The fallback for declarations that can't be converted to shapes. The insertion point is
    // looked up only when the picture is ready, as the diagram may have changed by then.
    const insertPicture = (): void => {
      const config = EditorUi.defaultMermaidConfig;
      editorUi.generateMermaidImage(declaration, config, (image, width, height) => {
        const { x, y } = editorUi.editor.graph.getFreeInsertPoint();
        const xml = editorUi.createMermaidXml(declaration, config, image, width, height);
        editorUi.selectInserted(editorUi.importXml(xml, x, y, true, true));
      });
    };
    editorUi.convertFlowchart(declaration, cells => insertDrawing(editorUi, cells, { at: null }), insertPicture);
  }
}

/**
 * The content is set as text, so markup in an answer is shown literally and creates no elements.
 */
function createParagraph(content: string): HTMLElement {
  const paragraph = document.createElement('div');
  paragraph.textContent = content;
  return paragraph;
}
