/*
 * Adds the sections for turning, flipping, aligning and distributing to `ArrangePanel`. Each
 * method fills the container that `init` hands it and returns it for appending. What is offered is
 * decided once, from the selection recorded when the panel was built, while the button callbacks
 * read cells and options at the moment of the press. Flipping and distributing share one pair of
 * direction buttons.
 */
import { extend, feature } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzResources } from '../../../core/util/qzResources';
import { ArrangePanel } from './ArrangePanel';

const { ALIGN_LEFT, ALIGN_CENTER, ALIGN_RIGHT, ALIGN_TOP, ALIGN_MIDDLE, ALIGN_BOTTOM } = qzConstants;

/** The alignments, which are also the names of their icons and texts, in two groups. */
const alignments = [
  [ALIGN_LEFT, ALIGN_CENTER, ALIGN_RIGHT],
  [ALIGN_TOP, ALIGN_MIDDLE, ALIGN_BOTTOM],
];

const alignment = feature<ArrangePanel>()({
  addAngle(container: HTMLElement): HTMLElement {
    const { vertices, edges, rotatable, table, containsLabel } = this.selection;
    const turned = vertices.filter(cell => this.editorUi.editor.graph.canTurn(cell));
    // One vertex that can't turn takes the field away for all. With edges alone both lengths are
    // 0, so `rotatable` and `table` decide.
    if (rotatable && !table && turned.length === vertices.length) {
      const line = this.createRow(this.createTitle(qzResources.get('angle')));
      const label = qzResources.get('angle');
      this.addStyleField(line, { key: 'rotation', label, max: 360, unit: '°', isFloat: true });
      container.append(line);
    }
    if (!containsLabel && turned.length + edges.length > 0) {
      const action = this.editorUi.actions.get('turn');
      // Two vertices that can turn and one edge give "turnAndReverse"; the edge alone gives
      // "reverse". Vertices that can't turn don't count for the name.
      const name = edges.length === 0 ? 'turn' : turned.length === 0 ? 'reverse' : 'turnAndReverse';
      container.append(
        this.createButton(qzResources.get(name), event => action?.funct(event, event), action?.shortcut),
      );
    }
    // The caller appends the section in any case, so one without field or button must not show.
    container.hidden = !container.hasChildNodes();
    return container;
  },

  addFlip(container: HTMLElement): HTMLElement {
    const { graph } = this.editorUi.editor;
    container.append(this.createTitle(qzResources.get('flip')));
    // `getCells` runs at the press and leaves out cells that have gone from the model since the
    // panel was built.
    this.addDirectionButtons(container, horizontal => graph.flipCells(this.getCells(), horizontal));
    return container;
  },

  /** The buttons "horizontal" and "vertical" on one line. */
  addDirectionButtons(container: HTMLElement, action: (horizontal: boolean) => unknown): void {
    const buttons = [
      this.createButton(qzResources.get('horizontal'), () => action(true)),
      this.createButton(qzResources.get('vertical'), () => action(false)),
    ];
    this.pairButtons(buttons);
    container.append(...buttons);
  },

  addAlign(container: HTMLElement): HTMLElement {
    const { toolbar, editor } = this.editorUi;
    container.append(this.createTitle(qzResources.get('align')));
    // A single vertex has nothing to be aligned with, but still gets the action below for the
    // grid.
    if (this.selection.vertices.length > 1) {
      const row = this.createRow();
      for (const group of alignments) {
        const buttons = document.createElement('div');
        buttons.className = 'geButtonGroup';
        for (const name of group) {
          const align = (): unknown => editor.graph.alignCells(name);
          toolbar!.addButton(`geSprite-align${name}`, qzResources.get(name), align, buttons);
        }
        this.styleButtons([...buttons.children] as HTMLElement[]);
        row.append(buttons);
      }
      container.append(row);
    }
    this.addActions(container, ['snapToGrid']);
    return container;
  },

  addDistribute(container: HTMLElement): HTMLElement {
    const { format } = this;
    const { graph } = this.editorUi.editor;
    container.append(this.createTitle(qzResources.get('distribute')));
    this.addDirectionButtons(container, horizontal => {
      graph.distributeCells(horizontal, null, format.hasEqualGaps);
    });
    // The flag belongs to `format`, not to this panel, so it outlasts the panel's replacement by a
    // new one. The buttons above read it when pressed, so a change of the option counts for the
    // next press without a rebuild.
    const hasEqualGaps = (): boolean => format.hasEqualGaps;
    container.append(
      this.createOption(qzResources.get('equalGaps'), hasEqualGaps, checked => {
        format.hasEqualGaps = checked;
      }),
    );
    return container;
  },
});

type Alignment = typeof alignment;
declare module './ArrangePanel' {
  interface ArrangePanel extends Alignment {}
}
// The declaration above only tells the compiler about the methods; this call adds them to the
// class.
extend(ArrangePanel, alignment);
