const FORMATS = 'a,b,big,code,del,em,font,i,ins,mark,s,small,span,strike,strong,sub,sup,u';

/** Elements that mean nothing without the list or table around them. */
const PIECES = 'li,tr,td,th,thead,tbody,tfoot';

/** The selected part of a label as markup, with the formats, lists and tables in which it lies. */
export function getSelectedMarkup(range: Range, label: HTMLElement): string {
  let markup = document.createElement('div');
  markup.append(range.cloneContents());
  const { commonAncestorContainer: common } = range;
  let around = common instanceof Element ? common : common.parentElement;
  for (; around && around !== label; around = around.parentElement) {
    if (!around.matches(FORMATS) && !markup.firstElementChild?.matches(PIECES)) continue;
    const copy = around.cloneNode(false) as Element;
    copy.append(...markup.childNodes);
    markup = document.createElement('div');
    markup.append(copy);
  }
  return markup.innerHTML;
}
