import type { qzCell } from '../../core/model/qzCell';
import type { qzGeometry } from '../../core/model/qzGeometry';
import { transaction } from '../../core/model/transaction';
import type { qzPoint } from '../../core/util/qzPoint';
import { qzResources } from '../../core/util/qzResources';
import { addDialogRow, createDialogButtons, createDialogTitle } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';

const fields = ['x', 'y', 'width', 'height', 'rotation'] as const;
type Field = (typeof fields)[number];

/** Shapes on an edge or on a side of another shape are placed by their distance from there. */
const getPlace = (geometry: qzGeometry): qzPoint => (geometry.relative && geometry.offset) || geometry;

/** What has no size can't be seen or pressed any more. Texts that never had one keep that. */
const getSize = (typed: number | undefined, before: number): number =>
  typed === undefined || typed === before ? before : Math.max(1, typed);

/** Place, size and angle of shapes. Where they differ, a field is empty and what it stands for stays. */
export class GeometryDialog {
  readonly container = document.createElement('div');
  private readonly inputs = new Map<Field, HTMLInputElement>();

  constructor(
    private readonly editorUi: EditorUi,
    private readonly vertices: qzCell[],
  ) {
    this.container.append(createDialogTitle(qzResources.get('editGeometry')));
    for (const field of fields) this.addField(field);
    this.container.append(createDialogButtons(editorUi, qzResources.get('apply'), () => this.apply()));
  }

  /** Call it once the dialog is shown. */
  init(): void {
    this.inputs.get('x')!.select();
  }

  private read(cell: qzCell, field: Field): number {
    const { graph } = this.editorUi.editor;
    if (field === 'rotation') return Number(graph.getCurrentCellStyle(cell).rotation ?? 0);
    const geometry = graph.getCellGeometry(cell)!;
    return field === 'x' || field === 'y' ? getPlace(geometry)[field] : geometry[field];
  }

  private addField(field: Field): void {
    const row = addDialogRow(this.container, qzResources.get(field));
    const label = document.createElement('label');
    label.className = 'geNumberField';
    const input = document.createElement('input');
    input.type = 'number';
    input.step = 'any';
    input.ariaLabel = qzResources.get(field);
    if (field === 'width' || field === 'height') input.min = '1';
    const values = new Set(this.vertices.map(cell => this.read(cell, field)));
    if (values.size === 1) input.value = String([...values][0]);
    this.inputs.set(field, input);
    label.append(input, field === 'rotation' ? '°' : qzResources.get('pt'));
    row.append(label);
  }

  /** The numbers that the user has left or typed. */
  private getValues(): Partial<Record<Field, number>> {
    const typed = [...this.inputs].filter(([, { value }]) => value !== '');
    return Object.fromEntries(typed.map(([field, { valueAsNumber }]) => [field, valueAsNumber]));
  }

  private apply(): void {
    const { graph } = this.editorUi.editor;
    const { x, y, width, height, rotation } = this.getValues();
    transaction(graph.model, () => {
      for (const cell of this.vertices) {
        const before = graph.getCellGeometry(cell)!;
        const geometry = before.clone();
        const place = getPlace(geometry);
        place.x = x ?? place.x;
        place.y = y ?? place.y;
        geometry.width = getSize(width, before.width);
        geometry.height = getSize(height, before.height);
        if (!geometry.equals(before)) graph.resizeCell(cell, geometry);
      }
      const turned = this.vertices.filter(cell => rotation !== undefined && rotation !== this.read(cell, 'rotation'));
      if (turned.length) graph.setCellStyles('rotation', String(rotation), turned);
    });
  }
}
