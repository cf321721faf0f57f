/*
 * Defines the commands for comments, chat, revisions and the cursors of others. The code of the
 * dialog and the windows is imported when first needed; the imports of the window classes here are
 * types and load nothing. Windows are kept in the application's menus, where the commands look to
 * see whether to show or hide them.
 */
import { qzResources } from '../../core/util/qzResources';
import { type Command, defineActions } from '../../editor/ui/Actions/defineActions';
import type { App } from '../App/App';
import type { ChatWindow } from '../dialogs/ChatWindow';
import type { CommentsWindow } from '../dialogs/CommentsWindow';
import '../sync/remoteCursors';

declare module '../../editor/ui/Menus/Menus' {
  interface Menus {
    commentsWindow: CommentsWindow | null;
    chatWindow: ChatWindow | null;
  }
}

const MARGIN = 20;
const TOP = 90;

function showRevisions(app: App): void {
  const text = (key: string): string => qzResources.get(key);
  if (!app.getCurrentFile()?.isRevisionHistorySupported()) {
    app.showError(text('error'), text('notAvailable'), text('ok'));
    return;
  }
  // When the spinner refuses to start, nothing has begun yet and nothing needs to be undone.
  if (!app.spinner.spin(document.body, text('loading'))) return;
  // Serves both a failed import and failed revisions. The spinner must stop here, since the
  // successful path that would stop it isn't reached.
  const fail = (error?: unknown): void => {
    app.spinner.stop();
    app.handleError(error ?? { message: text('notAvailable') });
  };
  // Starts before the revisions are asked for, so that both load side by side. The dialog is built
  // once both are there.
  const loading = import('../dialogs/RevisionDialog');
  app.getRevisions((revisions, restore) => {
    loading.then(({ RevisionDialog }) => {
      app.spinner.stop();
      const dialog = new RevisionDialog(app, revisions, restore);
      app.openDialog(dialog.container, { width: 640, height: 480, onClose: () => dialog.destroy() });
      dialog.init();
    }, fail);
  }, fail);
}

/** Working with others, and with what is stored of their work. */
defineActions(({ ui }) => {
  const app = ui as App;

  /** Windows are loaded when they are first opened, and only hidden when they are closed. */
  const toggle = (
    field: 'commentsWindow' | 'chatWindow',
    load: () => Promise<typeof CommentsWindow | typeof ChatWindow>,
    [width, height]: [number, number],
  ): Command => {
    const isVisible = (): boolean => app.menus[field]?.window.isVisible() ?? false;
    const show = async (): Promise<void> => {
      const { menus } = app;
      if (!menus[field]) {
        const WindowClass = await load();
        const { right } = app.diagramContainer.getBoundingClientRect();
        // Places the window inside the right edge of the diagram: an edge at 1000 and a width of
        // 300 give 1000 - 300 - 20 = 680. In a narrow page, an edge at 250 would give -70, which
        // becomes 0.
        const place = [Math.max(0, right - width - MARGIN), TOP, width, height] as const;
        // Assigns only if the field is still empty, because a second call may have passed the
        // check above while the first was waiting for the import. Both then show the same window.
        (menus as Record<string, any>)[field] ??= new WindowClass(app, ...place);
      }
      menus[field]!.window.showContent();
      menus[field]!.focus();
    };
    return {
      isSelected: isVisible,
      run: () => {
        // A failed import leaves the field empty, so running the command again makes another
        // attempt.
        if (isVisible()) app.menus[field]!.window.setVisible(false);
        else show().catch(error => app.handleError(error));
      },
    };
  };
  const loadComments = async () => (await import('../dialogs/CommentsWindow')).CommentsWindow;
  const loadChat = async () => (await import('../dialogs/ChatWindow')).ChatWindow;

  return {
    comments: { isOffered: () => ui.commentsSupported(), ...toggle('commentsWindow', loadComments, [300, 380]) },
    chatWindowTitle: CHAT_URL ? toggle('chatWindow', loadChat, [320, 420]) : null,
    'revisionHistory...': {
      // Without an open file the optional call gives undefined, which becomes false, and the
      // command isn't offered.
      isOffered: ({ file }) => !!file?.isRevisionHistorySupported(),
      run: () => showRevisions(app),
    },

    showRemoteCursors: {
      isOffered: ({ file }) => !!file?.isRealtime(),
      isSelected: () => app.isShowRemoteCursors(),
      run: () => app.setShowRemoteCursors(!app.isShowRemoteCursors()),
    },
    shareCursor: {
      isOffered: ({ file }) => !!file?.isRealtime(),
      isSelected: () => app.shareCursorPosition,
      run: () => app.setShareCursorPosition(!app.shareCursorPosition),
    },
  };
});
