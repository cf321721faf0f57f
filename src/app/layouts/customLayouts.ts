/*
 * Runs layouts that the user describes as JSON. The menu action fills a dialog with the list that
 * was last run, or with a default, and applying it parses the text, builds the layouts and
 * executes them. The list is kept on the `EditorUi`, so it lasts as long as that does.
 */
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { TextareaDialog } from '../../editor/dialogs/TextareaDialog';
import { Graph } from '../../editor/graph';
import type { LayoutDescription } from '../../editor/graph/arranging/layouts';
import { isEnabled } from '../../editor/ui/Actions/conditions';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { App } from '../App/App';
import { namedLayouts } from './arrange';

const ORG_CHART = 'qzOrgChartLayout';

const customLayouts = feature<EditorUi>()({
  /** Makes the org chart available to layout lists, then calls `fn`. */
  loadOrgChartLayouts(fn: () => void): void {
    // The list of names belongs to `Graph` and outlives a dialog, so the check keeps repeated
    // calls from adding the name twice.
    if (!Graph.layoutNames.includes(ORG_CHART)) Graph.layoutNames.push(ORG_CHART);
    fn();
  },

  /** Lets the user write a list of layouts and their options, and runs it on the page or what is selected. */
  showCustomLayoutDialog(value: string): void {
    this.loadOrgChartLayouts(() => {
      const apply = (text: string): void => {
        if (!text.trim()) return;
        this.tryAndHandle(() => {
          // Both steps that can throw on a bad text come first. The dialog then stays open with
          // the text, and the list of the last run is kept.
          const list: LayoutDescription[] = JSON.parse(text);
          const layouts = this.editor.graph.createLayouts(list);
          this.customLayoutConfig = list;
          this.hideDialog();
          this.executeLayouts(layouts);
        });
      };
      const copy = (_event: Event, textarea: HTMLTextAreaElement): void =>
        this.tryAndHandle(() => {
          // The copy command takes what is selected, so the field holds the JSON without line
          // breaks for a moment and then gets its text back. Invalid JSON throws before the field
          // is changed.
          const text = textarea.value;
          textarea.value = JSON.stringify(JSON.parse(text));
          textarea.focus();
          textarea.select();
          document.execCommand('copy');
          textarea.value = text;
          (this as unknown as App).showAlert(qzResources.get('copiedToClipboard'));
        });
      const label = qzResources.get('copy');
      const dialog = TextareaDialog.create(this, {
        title: `${qzResources.get('layout')}:`,
        text: value,
        apply,
        keepOpen: true,
        extraButtons: [[label, copy, label]],
      });
      this.openDialog(dialog.container, { width: 620, height: 460 });
      dialog.init();
    });
  },
});

type CustomLayouts = typeof customLayouts;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends CustomLayouts {
    /** The list that was last run from the dialog. */
    customLayoutConfig: LayoutDescription[] | null;
  }
}
extend(EditorUi, customLayouts);
EditorUi.prototype.customLayoutConfig = null;

defineActions(({ ui }) => ({
  'customLayout...': {
    isAvailable: isEnabled,
    run: () => {
      // The default is wrapped in an array, since the dialog expects a list even for a single
      // layout.
      const list = ui.customLayoutConfig ?? [namedLayouts.horizontalFlow];
      ui.showCustomLayoutDialog(JSON.stringify(list, null, 2));
    },
  },
}));
