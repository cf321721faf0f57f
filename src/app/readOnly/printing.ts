import { atStart } from '../../editor/ui/EditorUi/startSteps';

const P = 80;

/** Browsers print what the window shows: the part on view, cut off at the edge of the paper. */
atStart({
  run: ui => {
    const { editor } = ui;
    if (!editor.isChromelessView() || editor.editable) return;
    const print = (event: KeyboardEvent): void => {
      if (event.keyCode !== P || !(event.ctrlKey || event.metaKey) || event.shiftKey || event.altKey) return;
      event.preventDefault();
      if (!ui.dialog) ui.actions.get('print')!.funct();
    };
    document.addEventListener('keydown', print);
    ui.destroyFunctions?.push(() => document.removeEventListener('keydown', print));
  },
});
