import type { EditorUi } from '../../editor/ui/EditorUi';
import { unfinishedExports, unfinishedInsertions } from './unfinishedTasks';

/** What would be lost with the window, and no save can keep. */
interface UnfinishedWork {
  isThere(ui: EditorUi): boolean;
  /** The user knows what will be lost, and needs no further question. */
  abandon(ui: EditorUi): void;
  /** The keys of the question before the window closes, and of its button that agrees. */
  question: string;
  consent: string;
}

const kinds: UnfinishedWork[] = [
  {
    isThere: () => unfinishedExports.isThere(),
    abandon: () => unfinishedExports.abandon(),
    question: 'exportUnfinished',
    consent: 'cancelExport',
  },
  {
    isThere: () => unfinishedInsertions.isThere(),
    abandon: () => unfinishedInsertions.abandon(),
    question: 'insertionUnfinished',
    consent: 'close',
  },
  {
    isThere: ({ dialogs }) => !!dialogs?.some(dialog => dialog.hasWriting()),
    abandon({ dialogs }) {
      for (const dialog of dialogs ?? []) dialog.forgetWriting();
    },
    question: 'dialogUnfinished',
    consent: 'close',
  },
  {
    isThere: ({ menus }) => !!menus?.commentsWindow?.hasWriting(),
    abandon: ({ menus }) => menus.commentsWindow?.forgetWriting(),
    question: 'commentUnfinished',
    consent: 'close',
  },
];

export const findUnfinishedWork = (ui: EditorUi): UnfinishedWork | undefined => kinds.find(kind => kind.isThere(ui));
