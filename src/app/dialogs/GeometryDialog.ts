/*
 * Shows place, size and rotation of some shapes as text and writes back what the user has typed.
 * The constructor fills each field by way of read and toText; apply takes the typed numbers from
 * getValues and changes the shapes in one transaction. A field that was left alone is not written,
 * so the rounding of the shown text does not shift a shape.
 */
import type { qzCell } from '../../core/model/qzCell';
import type { qzGeometry } from '../../core/model/qzGeometry';
import { transaction } from '../../core/model/transaction';
import type { qzPoint } from '../../core/util/qzPoint';
import { qzResources } from '../../core/util/qzResources';
import { isTyped, readTyped, roundTo, showText } from '../../editor/format/fieldTexts';
import { getViewUnit, type ViewUnit } from '../../editor/format/viewUnit';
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
  /**
   * Taken once, so that the texts are read back in the unit in which they were shown.
   */
  private readonly unit: ViewUnit;

  constructor(
    private readonly editorUi: EditorUi,
    private readonly vertices: qzCell[],
  ) {
    this.unit = getViewUnit(editorUi.editor.graph);
    this.container.append(createDialogTitle(qzResources.get('editGeometry')));
    for (const field of fields) this.addField(field);
    this.container.append(createDialogButtons(editorUi, qzResources.get('apply'), () => this.apply()));
  }

  /** Call it once the dialog is shown. */
  init(): void {
    this.inputs.get('x')!.select();
  }

  /**
   * The angle comes from the style and is 0 without an entry there; the rest comes from the
   * geometry.
   */
  private read(cell: qzCell, field: Field): number {
    const { graph } = this.editorUi.editor;
    if (field === 'rotation') return Number(graph.getCurrentCellStyle(cell).rotation ?? 0);
    const geometry = graph.getCellGeometry(cell)!;
    return field === 'x' || field === 'y' ? getPlace(geometry)[field] : geometry[field];
  }

  private addField(field: Field): void {
    const row = addDialogRow(this.container, qzResources.get(field));
    const input = document.createElement('input');
    input.type = 'text';
    input.inputMode = 'decimal';
    input.className = 'geGeometryField';
    input.ariaLabel = qzResources.get(field);
    // The set compares exact values, before rounding: widths of 100 and 100.001 leave the field
    // empty although both would show the same text.
    const [value, ...others] = new Set(this.vertices.map(cell => this.read(cell, field)));
    showText(input, others.length ? '' : this.toText(field, value));
    this.inputs.set(field, input);
    row.append(input);
  }

  private toText(field: Field, value: number): string {
    if (field === 'rotation') return `${roundTo(value, 2)}°`;
    const { pixels, decimals, suffix } = this.unit;
    // Pixels is the length of one unit: at about 3.94 pixels to a millimetre, 100 becomes 25.4 mm.
    return `${roundTo(value / pixels, decimals)} ${suffix}`;
  }

  /** The numbers that the user has typed. */
  private getValues(): Partial<Record<Field, number>> {
    const typed = [...this.inputs].filter(([, input]) => isTyped(input));
    const values = typed.map(([field, input]): [Field, number] =>
      field === 'rotation'
        ? [field, readTyped(input, true, '°')]
        : [field, readTyped(input, true, this.unit.suffix) * this.unit.pixels],
    );
    // What can't be read as a number drops out, and apply then treats the field as untouched.
    return Object.fromEntries(values.filter(([, value]) => !Number.isNaN(value)));
  }

  private apply(): void {
    const { graph } = this.editorUi.editor;
    const { x, y, width, height, rotation } = this.getValues();
    transaction(graph.model, () => {
      for (const cell of this.vertices) {
        const before = graph.getCellGeometry(cell)!;
        const geometry = before.clone();
        const place = getPlace(geometry);
        // Undefined means left alone, while a typed 0 is a place like any other.
        place.x = x ?? place.x;
        place.y = y ?? place.y;
        geometry.width = getSize(width, before.width);
        geometry.height = getSize(height, before.height);
        // Comparing with the geometry from before spares shapes that already have the typed
        // values.
        if (!geometry.equals(before)) graph.resizeCell(cell, geometry);
      }
      // Shapes that already have this angle, with a missing one counting as 0, get no new style
      // entry.
      const turned = this.vertices.filter(cell => rotation !== undefined && rotation !== this.read(cell, 'rotation'));
      if (turned.length) graph.setCellStyles('rotation', String(rotation), turned);
    });
  }
}
