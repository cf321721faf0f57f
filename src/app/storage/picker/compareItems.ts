/** Folders first, then by name, whatever the case of its letters. */
export function compareItems<T>(isFolder: (item: T) => boolean, getName: (item: T) => string) {
  return (a: T, b: T): number => {
    const folders = Number(isFolder(b)) - Number(isFolder(a));
    const [name, other] = [getName(a).toLowerCase(), getName(b).toLowerCase()];
    return folders || (name < other ? -1 : Number(name > other));
  };
}
