/*
 * Adds a command that opens a window for SQL text, whose button sends the text through parseSql to
 * insertTables. The window is built on first use and afterwards only hidden and shown, so the text
 * typed into it is still there next time.
 */
import { qzResources } from '../../core/util/qzResources';
import { ToolWindow } from '../../editor/dialogs/ToolWindow';
import { createDialogButton } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { extendMenu } from '../shared/menus';
import { insertTables } from './createTables';
import { parseSql } from './parseSql';

/** Takes definitions of tables and draws them. */
class SqlWindow extends ToolWindow {
  constructor(editorUi: EditorUi) {
    // Centred across the page: a body 1280 wide puts the left edge at 400.
    super(editorUi, qzResources.get('tablesFromSql'), (document.body.offsetWidth - 480) / 2, 120, 480, 320);
    const input = document.createElement('textarea');
    input.placeholder = 'CREATE TABLE Persons (\n  ID int PRIMARY KEY,\n  Name varchar(255)\n);';
    input.spellcheck = false;
    // Takes the height that the button leaves in the column set up below.
    Object.assign(input.style, { flex: '1', resize: 'none', font: '12px/1.5 monospace' });
    const insert = createDialogButton(qzResources.get('insertTables'), () => {
      const tables = parseSql(input.value);
      insertTables(editorUi.editor.graph, tables);
      this.window.setVisible(false);
      // An empty list inserts nothing, so the user is told why the diagram looks the same.
      if (tables.length === 0) editorUi.alert(qzResources.get('noTablesInText'));
    });
    insert.classList.add('gePrimaryBtn');
    insert.style.alignSelf = 'end';
    Object.assign(this.content.style, { display: 'flex', flexDirection: 'column', gap: '10px', padding: '12px' });
    this.content.append(input, insert);
  }
}

/** Tables of a database from their definitions. */
Kestle.loadPlugin(ui => {
  let tables: SqlWindow | null = null;
  ui.actions.addAction('tablesFromSql...', () => {
    tables ??= new SqlWindow(ui);
    tables.window.setVisible(true);
    tables.focus();
  });
  extendMenu(ui, 'insert', 'tablesFromSql');
});
