/** Nothing outside of the list takes this kind of data. */
const dataType = 'application/x-layer';

/** Lets the rows of a list be dragged to another place; `move` gets the row's old index and its new one. */
export function installLayerDragging(list: HTMLElement, move: (from: number, to: number) => void): void {
  let dragged: Element | null = null;
  let mark: Element | null = null;
  const setMark = (row: Element | null, isAbove = false): void => {
    mark?.classList.remove('geDropAbove', 'geDropBelow');
    mark = row;
    row?.classList.add(isAbove ? 'geDropAbove' : 'geDropBelow');
  };
  /** The row at the pointer or, above and below all rows, the nearest one. */
  const findRow = ({ clientY }: DragEvent): Element | null =>
    [...list.children].find(row => clientY < row.getBoundingClientRect().bottom) ?? list.lastElementChild;
  const isUpperHalf = (event: DragEvent, row: Element): boolean => {
    const { top, height } = row.getBoundingClientRect();
    return event.clientY < top + height / 2;
  };

  list.addEventListener('dragstart', event => {
    const target = event.target as Node;
    // Text that is selected in a name, as after adding a layer, stays where it is.
    if (!(target instanceof Element)) {
      event.preventDefault();
      return;
    }
    dragged = target.closest('.geLayer');
    event.dataTransfer?.setData(dataType, '');
    if (event.dataTransfer) event.dataTransfer.effectAllowed = 'move';
  });
  list.addEventListener('dragend', () => {
    dragged = null;
    setMark(null);
  });
  list.addEventListener('dragover', event => {
    const row = findRow(event);
    if (!dragged || !row) return;
    event.preventDefault();
    setMark(row, isUpperHalf(event, row));
  });
  list.addEventListener('drop', event => {
    const row = findRow(event);
    if (!dragged || !row) return;
    event.preventDefault();
    event.stopPropagation();
    const rows = [...list.children];
    const from = rows.indexOf(dragged);
    // Between which rows it lands, and then without the dragged one.
    const gap = rows.indexOf(row) + (isUpperHalf(event, row) ? 0 : 1);
    dragged = null;
    setMark(null);
    move(from, gap > from ? gap - 1 : gap);
  });
}
