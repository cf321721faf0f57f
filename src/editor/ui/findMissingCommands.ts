import { qzPopupMenu } from '../../core/util/qzPopupMenu';
import type { EditorUi } from './EditorUi';

/** Names of commands and menus, each with what asks for it. */
type MissingCommands = Record<string, string[]>;

/**
 * Names that a key or a menu asks for and nobody has registered. A missing command leaves no menu item and no error,
 * so nothing else tells about a wrong name.
 */
export function findMissingCommands(ui: EditorUi): MissingCommands {
  const { actions, menus } = ui;
  const missing: MissingCommands = {};
  let asking = 'keys';
  const note = (name: string): void => {
    missing[name] ??= [];
    if (!missing[name].includes(asking)) missing[name].push(asking);
  };

  for (const { action } of actions.getKeyBindings()) if (!actions.get(action)) note(action);

  // Menus are filled when they open, so each is filled once while both registries take note.
  const registries = [actions, menus] as { get(name: string): unknown }[];
  for (const registry of registries) {
    const { get } = Object.getPrototypeOf(registry);
    registry.get = name => {
      const found = get.call(registry, name);
      if (!found) note(name);
      return found;
    };
  }
  try {
    for (const [name, menu] of Object.entries(menus.menus)) {
      asking = name;
      const popup = new qzPopupMenu(() => {});
      popup.showDisabled = true;
      menu.execute(popup);
      popup.destroy();
    }
  } finally {
    for (const registry of registries) delete (registry as Partial<typeof registry>).get;
  }
  return missing;
}
