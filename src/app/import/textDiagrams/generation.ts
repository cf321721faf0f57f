/*
 * Asks a service for Mermaid text that fits a prompt, draws it and hands text and picture to the
 * caller. Each round posts the prompt, takes the Mermaid declaration out of the answer and passes
 * it to generateMermaidImage. An answer that can't be parsed starts another round with a time
 * limit of its own, while other failures end the request. The rounds share one count of retries.
 */
import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import '../../start/endpoints';

/** Answers differ, so one that can't be drawn is asked for again. */
const RETRIES = 3;
const TIMEOUT = 10_000;

/** The service says itself what is wrong, or at least with a number. */
async function readError(response: Response): Promise<unknown> {
  // Built first, so that it is at hand both when the body holds no `error` and when it is not
  // JSON.
  const message = { message: `${qzResources.get('error')} ${response.status}` };
  try {
    return JSON.parse(await response.text()).error ?? message;
  } catch {
    return message;
  }
}

const generation = feature<EditorUi>()({
  /** Has a service describe a diagram as Mermaid text, and gives that with its picture. */
  generateOpenAiMermaidDiagram(
    prompt: string,
    success: (text: string, image: string, width: number, height: number) => void,
    error: (error: unknown) => void,
  ): void {
    let retries = 0;
    const ask = (): void =>
      void this.createTimeout(
        TIMEOUT,
        timeout => {
          const fail = (cause: unknown): void => {
            if (timeout.clear()) error(cause);
          };
          const repeat = (cause: unknown): void => {
            // The first request is not counted: `retries` goes 0, 1, 2 for three more rounds, and
            // the fourth bad answer finds 3 and fails.
            if (retries++ >= RETRIES) fail(cause);
            else if (timeout.clear()) ask();
          };
          const send = async (): Promise<void> => {
            const response = await fetch(`${GENERATE_URL}/generate/v2`, { method: 'POST', body: prompt });
            // The time may have run out during the wait, and then the late answer must not be
            // used.
            if (!timeout.isAlive()) return;
            if (!response.ok) {
              fail(await readError(response));
              return;
            }
            const answer = await response.text();
            // Without a recognisable declaration, the whole answer is tried as Mermaid text.
            const text = this.extractMermaidDeclaration(answer) ?? answer.trim();
            const show = (image: string, width: number, height: number): void => {
              if (!timeout.clear()) return;
              EditorUi.debug('EditorUi.generateOpenAiMermaidDiagram', prompt, text);
              success(text, image, width, height);
            };
            this.generateMermaidImage(text, null, show, fail, repeat);
          };
          send().catch(() => fail({ message: qzResources.get('serviceUnavailableOrBlocked') }));
        },
        error,
      );
    ask();
  },
});

type Generation = typeof generation;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Generation {}
}
extend(EditorUi, generation);
