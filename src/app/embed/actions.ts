import { qzResources } from '../../core/util/qzResources';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import type { App } from '../App/App';
import { EmbedFile } from '../files/EmbedFile';
import { LocalFile } from '../files/LocalFile';
import { hostChannel, isEmbedded, leavesOnSave, usesJson } from './hostChannel';

const isOn = (name: string): boolean => urlParams[name] === '1';

/** Gives the document to the host, which is told whether the user also wants to leave. */
function save(app: App, exit: boolean): void {
  const { editor } = app;
  if (!app.getCurrentFile() || !app.hasListener()) return;
  app.applyTypedText();
  const xml = app.getEmbeddedText();
  const isLeaving = exit && (isOn('saveAndExit') || isOn('publishClose'));
  if (usesJson) hostChannel.send({ ...app.createLoadMessage('save'), xml, ...(isLeaving && { exit: true }) });
  else hostChannel.post(xml);
  if (urlParams.modified !== '0' && !isOn('keepmodified')) {
    editor.setModified(false);
    editor.setStatus('');
  }
  const file = app.getCurrentFile();
  const isHosts = file instanceof EmbedFile || (file instanceof LocalFile && !file.getMode());
  if (file && !isHosts) app.saveFile();
}

function exit(app: App): void {
  const leave = (): void => {
    app.editor.setModified(false);
    // Nobody else would take the window away
    if (hostChannel.host?.closed) window.close();
    else hostChannel.post(usesJson ? JSON.stringify({ event: 'exit', modified: false }) : '');
  };
  app.applyTypedText();
  if (app.editor.modified) app.confirmDiscarding(leave);
  else leave();
}

/** In another page, saving and leaving are messages to that page. */
if (isEmbedded) {
  defineActions(({ ui }) => {
    const app = ui as App;
    return {
      // Menus pass the event that opened them.
      save: { run: leaving => save(app, leaving === true), ...(leavesOnSave && { keys: 'Ctrl+Shift+S' }) },
      // The shorter keys are for what users do more often.
      saveAndExit: {
        run: () => (isOn('toSvg') ? app.sendEmbeddedSvgExport() : save(app, true)),
        ...(leavesOnSave && { keys: 'Ctrl+S' }),
      },
      ...(leavesOnSave && { saveAs: { keys: [] } }),
      exit: {
        run: () => (isOn('embedInline') ? app.sendEmbeddedSvgExport() : exit(app)),
        ...(isOn('embedInline') && { shownKeys: 'Escape' }),
      },
    };
  });

  defineActions(({ actions }) => {
    if (isOn('publishClose')) actions.get('saveAndExit')!.label = qzResources.get('publish');
    return {};
  });
}
