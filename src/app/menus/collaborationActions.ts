import { qzResources } from '../../core/util/qzResources';
import { defineActions, type Toggle } from '../../editor/ui/Actions/defineActions';
import type { App } from '../App/App';
import { ChatWindow } from '../dialogs/ChatWindow';
import { CommentsWindow } from '../dialogs/CommentsWindow';
import { RevisionDialog } from '../dialogs/RevisionDialog';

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
  if (!app.spinner.spin(document.body, text('loading'))) return;
  app.getRevisions(
    (revisions, restore) => {
      app.spinner.stop();
      const dialog = new RevisionDialog(app, revisions, restore);
      app.showDialog(dialog.container, 640, 480, true, true);
      dialog.init();
    },
    error => {
      app.spinner.stop();
      app.handleError(error ?? { message: text('notAvailable') });
    },
  );
}

/** Working with others, and with what is stored of their work. */
defineActions(({ ui }) => {
  const app = ui as App;

  /** Windows are made when they are first opened, and only hidden when they are closed. */
  const toggle = (
    field: 'commentsWindow' | 'chatWindow',
    WindowClass: typeof CommentsWindow | typeof ChatWindow,
    [width, height]: [number, number],
  ): Toggle => ({
    isSelected: () => app.menus[field]?.window.isVisible() ?? false,
    run: () => {
      const { menus } = app;
      const isVisible = menus[field]?.window.isVisible() ?? false;
      const { right } = app.diagramContainer.getBoundingClientRect();
      const place = [Math.max(0, right - width - MARGIN), TOP, width, height] as const;
      (menus as Record<string, any>)[field] ??= new WindowClass(app, ...place);
      menus[field]!.window.setVisible(!isVisible);
      if (!isVisible) menus[field]!.focus();
    },
  });

  return {
    comments: toggle('commentsWindow', CommentsWindow, [300, 380]),
    chatWindowTitle: CHAT_URL ? toggle('chatWindow', ChatWindow, [320, 420]) : null,
    'revisionHistory...': () => showRevisions(app),

    showRemoteCursors: {
      isSelected: () => app.isShowRemoteCursors(),
      run: () => app.setShowRemoteCursors(!app.isShowRemoteCursors()),
    },
    shareCursor: {
      isSelected: () => app.shareCursorPosition,
      run: () => app.setShareCursorPosition(!app.shareCursorPosition),
    },
  };
});
