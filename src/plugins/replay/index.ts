/*
 * Adds a command that switches recording on and off and one that plays a recorded text. While
 * recording, the changes of an edit are encoded into a delta below one common root, whose XML is
 * offered when recording stops. Playing takes the deltas from such a text in order and leaves
 * making the changes to Replay.
 */
import { offerText } from '../../app/dialogs/offerText';
import { qzCodec } from '../../core/io/qzCodec';
import { qzEvent } from '../../core/util/qzEvent';
import type { EventHandler } from '../../core/util/qzEventSource';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { TextareaDialog } from '../../editor/dialogs/TextareaDialog';
import { extendMenu } from '../shared/menus';
import { Replay } from './Replay';

/** Milliseconds between two edits. */
const PAUSE = 1000;

/** Records the edits of a diagram as a text, and plays such a text on another copy of the diagram. */
Kestle.loadPlugin(ui => {
  const { model } = ui.editor.graph;
  const replay = new Replay(ui);
  let recording: Element | null = null;

  const record: EventHandler = (_sender, event) => {
    const codec = new qzCodec(recording!.ownerDocument);
    const delta = codec.document.createElement('delta');
    for (const change of event.getProperty('edit').changes) {
      const encoded = codec.encode(change);
      if (encoded) delta.append(encoded);
    }
    // An edit of which nothing could be encoded leaves no empty delta.
    if (delta.firstChild) recording!.append(delta);
  };

  const action = ui.actions.addAction('recordEdits', () => {
    if (!recording) {
      recording = qzUtils.parseXml('<deltas/>').documentElement;
      // In the editor, Replay announces its edits without this event, so edits that are played
      // aren't recorded again.
      model.addListener(qzEvent.UNDO, record);
      return;
    }
    // Must come before the recording is cleared, as the listener relies on it being there.
    model.removeListener(record);
    offerText(ui, qzResources.get('recordedEdits'), qzUtils.getXml(recording));
    recording = null;
  });
  action.setToggleAction(true);
  action.setSelectedCallback(() => recording !== null);

  const play = (text: string): void => {
    const deltas = [...(qzUtils.parseXml(text).documentElement?.children ?? [])];
    const next = (): void =>
      ui.tryAndHandle(() => {
        const delta = deltas.shift();
        if (!delta) return;
        replay.processDelta(delta, true);
        // Set only after the delta was played: an error before this line leaves no timer, and the
        // rest isn't played.
        window.setTimeout(next, PAUSE);
      });
    next();
  };

  ui.actions.addAction('replayEdits...', () => {
    const dialog = TextareaDialog.create(ui, { title: `${qzResources.get('recordedEdits')}:`, text: '', apply: play });
    ui.openDialog(dialog.container, { width: 450, height: 240 });
    dialog.init();
  });
  extendMenu(ui, 'extras', 'recordEdits', 'replayEdits');
});
