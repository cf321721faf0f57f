import { expect } from 'vitest';
import { Editor } from './Editor';
import { eventually, it } from './programTest';

/** Whether the database holds the unsaved state of a document that has no file yet. */
const hasDraft = (): Promise<boolean> =>
  new Promise(resolve => {
    indexedDB.open('kestle').onsuccess = ({ target }) => {
      const database = (target as IDBOpenDBRequest).result;
      database.transaction('objects').objectStore('objects').count().onsuccess = event => {
        database.close();
        resolve((event.target as IDBRequest<number>).result > 0);
      };
    };
  });

it('leaves unsaved work to its window, and drops it only when the user says so', async ({ program }) => {
  const editor = new Editor(await program.start());
  await editor.createDiagram();
  await editor.drawShape('rectangle', [300, 150], 'Mine');
  await eventually(async () => expect(await editor.page.evaluate(hasDraft)).toBe(true));
  const second = new Editor(await program.startAgain());
  await second.createDiagram();

  // To save it, but then in no place.
  program.answerDialog('');
  await editor.close();
  await eventually(() => expect(program.askedDialogs).toContain('--save'));
  expect(program.windows()).toHaveLength(2);
  program.answerDialog('Не сохранять', false);
  await editor.close();
  await eventually(() => expect(program.windows()).toHaveLength(1));

  await second.close();
  await program.ended();
  await new Editor(await program.start()).createDiagram();
});
