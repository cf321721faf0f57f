import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from './EditorUi';

/** `extension` comes without a dot; `description` is a resource key. */
interface FileType {
  extension: string;
  description: string;
}

const nativeExtension = 'kestle';

/** The name with the extension of a type. Pictures that hold a diagram say so: "plan.kestle.svg". */
export function changeFileType(name: string, extension: string): string {
  const full = extension === nativeExtension ? extension : `${nativeExtension}.${extension}`;
  const inner = name.lastIndexOf(`.${nativeExtension}.`);
  const dot = inner > 0 ? inner : name.lastIndexOf('.');
  return `${dot > 0 ? name.slice(0, dot) : name}.${full}`;
}

/** A list of file types that keeps in step with the extension of the name in an input. */
export function createFileTypes(
  _editorUi: EditorUi,
  nameInput: HTMLInputElement,
  types: FileType[],
): HTMLSelectElement {
  const select = document.createElement('select');
  select.className = 'geFileTypes';
  select.ariaLabel = qzResources.get('type');
  types.forEach(({ description, extension }, index) => {
    select.append(new Option(`${qzResources.get(description)} (.${extension})`, String(index)));
  });
  select.addEventListener('change', () => {
    nameInput.value = changeFileType(nameInput.value, types[Number(select.value)].extension);
    nameInput.dispatchEvent(new Event('change'));
  });
  const follow = (): void => {
    const name = nameInput.value.toLowerCase();
    select.value = String(
      Math.max(
        0,
        types.findIndex(({ extension }) => name.endsWith(`.${extension}`)),
      ),
    );
  };
  nameInput.addEventListener('change', follow);
  nameInput.addEventListener('keyup', follow);
  follow();
  return select;
}
