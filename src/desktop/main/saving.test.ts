/*
 * Checks saving, exporting, deleting and drafts on real files, in a new temporary folder for each
 * test. Failures and crashes are staged by replacing functions of fs.promises, the same object
 * that the tested code imports from node:fs/promises, so the spies work there too. Many tests pass
 * the status returned by one save, or a fresh stat, to the next save, which uses it to notice
 * changes made by others. Tests that mount a disk or change the user run only as root.
 */
import { execFileSync, spawn } from 'node:child_process';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { backupPath, draftPath, oldBackupPath, oldDraftPath } from './companionFiles';
import { keepDraft, splitOwner } from './draftOwners';
import { getFileDrafts, saveDraft } from './drafts';
import { deleteFile, saveFile, writeFile } from './saving';
import { settings } from './settings';

/**
 * The frame takes 36 characters, so texts of equal length give documents of equal length. Several
 * tests cut this string to imitate a damaged file.
 */
const document = (text: string): string => `<qzfile><diagram>${text}</diagram></qzfile>`;
/**
 * Windows has no getuid; the optional call then yields undefined, and the tests for root are
 * skipped.
 */
const isRoot = process.getuid?.() === 0;

let folder: string;
let file: string;
/**
 * A function, because `file` changes with each test and even within one; the object is built from
 * its current value.
 */
const fileObject = () => ({ path: file, name: path.basename(file), type: 'utf-8' });
const read = (name: string): string => fs.readFileSync(name, 'utf8');
/**
 * A draft on the disk also names its owner, which has to be split off before contents are
 * compared.
 */
const readDraft = (name: string): string => splitOwner(read(name)).data;

beforeEach(() => {
  folder = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-saving-'));
  file = path.join(folder, 'plan.kestle');
  // Without this setting saveNow makes no backup copy, and the expectations about copies below
  // would not hold.
  settings.enableStoreBkp = true;
});
afterEach(() => fs.rmSync(folder, { recursive: true, force: true }));

describe('saving a document', () => {
  it('creates the file, then keeps the previous content beside it', async () => {
    const first = await saveFile(fileObject(), document('one'));
    // A first save has no previous content to keep, and the list also shows that no lock or helper
    // file stays behind.
    expect(fs.readdirSync(folder)).toEqual(['plan.kestle']);
    // A backup copy under its older name is placed by hand. It may go only after the new backup
    // copy has been written.
    fs.writeFileSync(oldBackupPath(file), document('zero'));
    await saveFile(fileObject(), document('two'), first);
    expect(read(file)).toBe(document('two'));
    expect(read(backupPath(file))).toBe(document('one'));
    expect(fs.existsSync(oldBackupPath(file))).toBe(false);
  });

  it('refuses to replace what another program wrote, unless the user insists', async () => {
    const known = await saveFile(fileObject(), document('mine'));
    fs.writeFileSync(file, document('theirs, longer'));
    await expect(saveFile(fileObject(), document('new'), known)).rejects.toThrow('conflict');
    // Without any known status, a file that already exists counts as a conflict too.
    await expect(saveFile(fileObject(), document('new'))).rejects.toThrow('conflict');
    expect(read(file)).toBe(document('theirs, longer'));
    // Insisting skips the conflict test and the backup copy alike, so the folder holds nothing but
    // the document.
    await saveFile(fileObject(), document('new'), known, true);
    expect(fs.readdirSync(folder)).toEqual(['plan.kestle']);
  });

  it('tells one of two windows that save at once of the other', async () => {
    const known = await saveFile(fileObject(), document('old'));
    // Both saves start with the same known status. They run one after the other, so the second
    // finds the content of the first and must be refused instead of replacing it.
    const saves = ['one', 'two'].map(text => saveFile(fileObject(), document(text), known));
    const [first, second] = await Promise.allSettled(saves);
    expect([first.status, (second as PromiseRejectedResult).reason?.message]).toEqual(['fulfilled', 'conflict']);
    expect(read(file)).toBe(document('one'));
  });

  it('leaves alone what somebody writes who does not wait', async () => {
    const known = await saveFile(fileObject(), document('old'));
    const { utimes } = fs.promises;
    // While the backup copy is being made.
    const spy = vi.spyOn(fs.promises, 'utimes').mockImplementation(async (...times) => {
      // By now the old content has been read and the first conflict test has passed, so only a
      // second look before writing can notice this change.
      fs.writeFileSync(file, document('theirs'));
      await utimes(...times);
    });
    await expect(saveFile(fileObject(), document('mine'), known)).rejects.toThrow('conflict');
    spy.mockRestore();
    expect(read(file)).toBe(document('theirs'));
    // The backup copy was made before the conflict showed and stays; the copy of the refused
    // content does not.
    expect(fs.readdirSync(folder).sort()).toEqual([path.basename(backupPath(file)), 'plan.kestle']);
  });

  it('tells contents of the same length apart where the disk counts time in large steps', async () => {
    // "one", "two" and "six" give documents of equal size, so only the time can tell them apart.
    fs.writeFileSync(file, document('one'));
    fs.utimesSync(file, 0, 1000);
    const known = fs.statSync(file);
    const { open } = fs.promises;
    const spy = vi.spyOn(fs.promises, 'open').mockImplementation(async (name, ...options) => {
      const handle = await open(name, ...options);
      const { close } = handle;
      handle.close = async () => {
        await close.call(handle);
        // Sets the time back to 1000 seconds whenever the document is closed, like a disk whose
        // clock has not moved on. The save must therefore advance the time itself, after closing.
        if (name === file) fs.utimesSync(file, 0, 1000);
      };
      return handle;
    });
    const next = await saveFile(fileObject(), document('two'), known);
    spy.mockRestore();
    expect(next.mtimeMs).toBeGreaterThan(known.mtimeMs);
    // The status returned by the last save must match the file on the disk, or this save would end
    // in a conflict.
    await saveFile(fileObject(), document('six'), next);
  });

  it('keeps the rights and links of the file', async () => {
    const known = await saveFile(fileObject(), document('old'));
    fs.chmodSync(file, 0o640);
    fs.linkSync(file, path.join(folder, 'link'));
    await saveFile(fileObject(), document('new'), known);
    // A hard link shows the new content only if the save writes into the existing file. Renaming a
    // new file over it would leave the link with the old document.
    expect(read(path.join(folder, 'link'))).toBe(document('new'));
    expect(fs.statSync(file).mode & 0o777).toBe(0o640);
  });

  // 664 lets the group write, which a usual umask of 022 would reduce to 644 for a new file. The
  // copies must therefore be given their rights explicitly.
  it.each(['600', '664'])('gives all copies the rights %s of the file', async rights => {
    const mode = Number.parseInt(rights, 8);
    fs.writeFileSync(file, document('old'));
    fs.chmodSync(file, mode);
    await saveDraft(fileObject(), document('draft'));
    // With rm doing nothing, the copy that a save removes at its end stays and can be examined.
    const killed = vi.spyOn(fs.promises, 'rm').mockResolvedValue();
    await saveFile(fileObject(), document('new'), fs.statSync(file));
    killed.mockRestore();
    const copies = fs.readdirSync(folder).filter(name => !name.endsWith('.lock'));
    // These are the document, its draft, the backup copy and the safety copy of the new content.
    expect(copies).toHaveLength(4);
    // The name is part of the comparison so that a failure tells which copy has the wrong rights.
    for (const name of copies) expect([name, fs.statSync(path.join(folder, name)).mode & 0o777]).toEqual([name, mode]);
  });

  it('writes over no other file to which somebody has put a link beside the document', async () => {
    const letter = path.join(folder, 'letter.txt');
    fs.writeFileSync(letter, 'letters to my mother');
    const known = await saveFile(fileObject(), document('old'));
    const copies = [backupPath(file), `${draftPath(file, 0).replace('.dtmp', '.save')}`];
    // Links lie at four names: both copies, and each with ".new" added. Writing through any of
    // them would destroy the letter.
    for (const copy of copies) for (const link of [copy, `${copy}.new`]) fs.symlinkSync(letter, link);
    await saveFile(fileObject(), document('new'), known);
    expect([read(letter), read(backupPath(file))]).toEqual(['letters to my mother', document('old')]);
    // The letter, the document and the backup copy remain; the other links are gone.
    expect(fs.readdirSync(folder)).toHaveLength(3);
  });

  // Each row has a damaged content and a whole one. The document is 39 characters long, so cutting
  // it at 30 loses just the closing "</qzfile>"; the picture lacks its end chunk.
  it.each([
    ['text', document('one').slice(0, 30), document('one')],
    ['a picture', Buffer.from('\x89PNG....', 'latin1'), Buffer.from('\x89PNG....IEND\xaeB`\x82', 'latin1')],
    ['zeros', Buffer.alloc(100), document('one')],
    ['nothing', '', document('one')],
  ])('keeps the backup copy when a crash has left %s', async (_what, cut, whole) => {
    fs.writeFileSync(backupPath(file), document('good'));
    fs.writeFileSync(file, cut);
    // The damaged content is replaced, but isWhole keeps it from being copied over the good
    // backup.
    const known = await saveFile(fileObject(), document('restored'), fs.statSync(file));
    expect(read(backupPath(file))).toBe(document('good'));
    fs.writeFileSync(file, whole);
    // The test has just written the file itself, so the fresh size and time must cover those of
    // the last save; otherwise this would be a conflict.
    await saveFile(fileObject(), document('next'), { ...known, ...fs.statSync(file) });
    // Compared as bytes, since the picture would not survive being read as UTF-8.
    expect(fs.readFileSync(backupPath(file))).toEqual(Buffer.from(whole));
  });

  it.runIf(isRoot)('saves where the user may write the file and no other', async () => {
    const data = path.join(folder, 'data');
    vi.stubEnv('KESTLE_DATA', data);
    fs.mkdirSync(data);
    fs.writeFileSync(file, document('old'));
    for (const open of [file, data]) fs.chmodSync(open, 0o777);
    // The temporary folder starts out closed to other users. These rights let them enter and read,
    // but not create a file beside the document.
    fs.chmodSync(folder, 0o755);
    // Only the effective user changes, so the process can become root again afterwards.
    process.seteuid?.(65534);
    try {
      await saveFile(fileObject(), document('new'), fs.statSync(file));
      expect([read(file), fs.readdirSync(data)]).toEqual([document('new'), []]);
    } finally {
      // Belongs in the finally block: a failed expectation would otherwise leave the following
      // tests and the cleanup running as the other user.
      process.seteuid?.(0);
      vi.unstubAllEnvs();
    }
  });

  it.runIf(isRoot)('keeps the old content when the disk is full', async () => {
    // The disk holds 65,536 bytes, so a document with 100,000 letters cannot fit, while the short
    // ones can.
    execFileSync('mount', ['-t', 'tmpfs', '-o', 'size=64k', 'tmpfs', folder]);
    try {
      const known = await saveFile(fileObject(), document('old'));
      const untouched = fs.statSync(file).mtimeMs;
      for (const overwrite of [false, true]) {
        const error = await saveFile(fileObject(), document('x'.repeat(100_000)), known, overwrite).catch(e => e);
        expect(error.code).toBe('ENOSPC');
        // The time must be as before, not only the content. Otherwise `known` would no longer
        // match, and the last save of this test would be refused.
        expect([read(file), fs.statSync(file).mtimeMs]).toEqual([document('old'), untouched]);
      }
      const draftFileName = await saveDraft(fileObject(), document('draft'));
      const large = document('x'.repeat(100_000));
      // Naming the existing draft makes this an update of it, and its failure must leave the
      // earlier draft readable.
      await expect(saveDraft({ ...fileObject(), draftFileName }, large)).rejects.toMatchObject({ code: 'ENOSPC' });
      await expect(writeFile(file, large, 'utf-8')).rejects.toMatchObject({ code: 'ENOSPC' });
      expect([read(file), readDraft(draftFileName)]).toEqual([document('old'), document('draft')]);
      expect(draftFileName).toBe(draftPath(file, 0)); // nothing is left of the saves that failed
      await saveFile(fileObject(), document('next'), known);
    } finally {
      // The folder cannot be removed while a disk is mounted on it, so this has to come before
      // afterEach.
      execFileSync('umount', [folder]);
    }
  });

  // With ".kestle" the names take 255 bytes for "x" and 254 for "ж", which needs two bytes in
  // UTF-8. Common file systems allow 255, so there is no room to simply append an ending for a
  // copy.
  it.each([
    ['x', 248],
    ['ж', 124],
  ])('keeps all copies beside files with the longest names, of the letter %s', async (letter, length) => {
    // The two names differ only in the last character before the extension. Shortening them by
    // cutting off the end would give both files the same copies.
    const [known, others] = ['1', '2'].map(end => path.join(folder, `${letter.repeat(length - 1)}${end}.kestle`));
    // Assigns the shared variable, so that fileObject() describes the file of this round.
    for (file of [known, others]) {
      await saveFile(fileObject(), document(`old ${file}`));
      const drafts = [
        await saveDraft(fileObject(), document('draft')),
        await saveDraft(fileObject(), document('next')),
      ];
      expect(drafts.map(path.dirname)).toEqual([folder, folder]);
      await saveFile(fileObject(), document('new'), fs.statSync(file));
    }
    // A second loop, because copies of the first file that the second one replaced would show only
    // after both have been saved.
    for (file of [known, others]) {
      expect([read(file), read(backupPath(file))]).toEqual([document('new'), document(`old ${file}`)]);
      expect((await getFileDrafts(fileObject())).map(({ data }) => data)).toEqual([
        document('draft'),
        document('next'),
      ]);
    }
  });

  it('keeps the new content beside a file that an earlier save has left cut short', async () => {
    fs.writeFileSync(file, document('old').slice(0, 20));
    const { open } = fs.promises;
    const spy = vi.spyOn(fs.promises, 'open').mockImplementation(async (name, ...options) => {
      // An open with the name alone is for reading and goes through; one with further arguments
      // fails as on a full disk.
      if (name === file && options.length) throw Object.assign(new Error('full'), { code: 'ENOSPC' });
      return open(name, ...options);
    });
    await expect(saveFile(fileObject(), document('new'), fs.statSync(file))).rejects.toThrow('full');
    spy.mockRestore();
    // The old content was already cut short, so the new one is the only whole document and must
    // remain as a draft.
    expect((await getFileDrafts(fileObject())).map(({ data }) => data)).toEqual([document('new')]);
  });

  it('leaves the new content as the newest copy when it is killed while it writes', async () => {
    fs.writeFileSync(file, document('old'));
    // The backup copy takes over the time of its content, here one second after the epoch, so it
    // must rank behind the copy of the new content.
    fs.utimesSync(file, 1, 1);
    // Nothing is removed, which leaves the folder as it would be if the program had died before
    // cleaning up.
    const killed = vi.spyOn(fs.promises, 'rm').mockResolvedValue();
    await saveFile(fileObject(), document('new'), fs.statSync(file));
    killed.mockRestore();
    const [copy, backup] = await getFileDrafts(fileObject(), true);
    expect([copy.data, backup.data]).toEqual([document('new'), document('old')]);
    expect(copy.modified).toBeGreaterThan(backup.modified);
  });

  it('offers the new content when it is killed while it puts the old one back', async () => {
    const known = await saveFile(fileObject(), document('old'));
    const { open } = fs.promises;
    const openSpy = vi.spyOn(fs.promises, 'open').mockImplementation(async (name, ...options) => {
      const handle = await open(name, ...options);
      if (name !== file || !options.length) return handle;
      // Only the first opening for writing is tampered with. Later ones use the real function, so
      // that the old content can be put back.
      openSpy.mockImplementation(open);
      vi.spyOn(handle, 'writeFile').mockRejectedValue(Object.assign(new Error('full'), { code: 'ENOSPC' }));
      return handle;
    });
    const { utimes } = fs.promises;
    // The last step never happens.
    const utimesSpy = vi.spyOn(fs.promises, 'utimes').mockImplementation(async (name, ...times) => {
      // Setting the time of the document comes after its old content is back. Failing here
      // imitates a program that dies just before that step.
      if (name === file) throw new Error('killed');
      await utimes(name, ...times);
    });
    // The caller sees the error that stopped the save, not the later one from putting the old
    // content back.
    await expect(saveFile(fileObject(), document('new'), known)).rejects.toThrow('full');
    for (const spy of [openSpy, utimesSpy]) spy.mockRestore();
    expect(read(file)).toBe(document('old'));
    const [copy] = await getFileDrafts(fileObject());
    expect(copy.data).toBe(document('new'));
    // The document was left with a recent time, yet the copy must be newer still, or the unsaved
    // work would seem outdated.
    expect(copy.modified).toBeGreaterThan(fs.statSync(file).mtimeMs);
  });

  // The temporary folder belongs to root and is closed to others, so the other user can create
  // nothing in it. The error must keep its code.
  it.runIf(isRoot)('reports a folder in which the user may not write', async () => {
    process.seteuid?.(65534);
    try {
      await expect(saveFile(fileObject(), document('new'))).rejects.toMatchObject({ code: 'EACCES' });
    } finally {
      process.seteuid?.(0);
    }
  });

  it('leaves the old or the new content whole when the program is killed', async () => {
    // At 1.5 million letters a write takes long enough for the kill to fall into the middle of it.
    const old = document('old'.repeat(500_000));
    const next = document('new'.repeat(500_000));
    fs.writeFileSync(file, old);
    const script = path.join(folder, 'write.mjs');
    const saving = path.resolve('src/desktop/main/saving.ts');
    // The other process loads the TypeScript modules through Vite and saves two texts in turn
    // without end. It has its own settings, so backup copies are switched off there and cannot be
    // what rescues the content.
    fs.writeFileSync(
      script,
      `import { createServer } from 'vite';
      const server = await createServer({ configFile: false, logLevel: 'silent', server: { middlewareMode: true, watch: null }, optimizeDeps: { noDiscovery: true } });
      const { saveFile } = await server.ssrLoadModule(${JSON.stringify(saving)});
      const { settings } = await server.ssrLoadModule(${JSON.stringify(saving.replace('saving.ts', 'settings.ts'))});
      settings.enableStoreBkp = false;
      console.log('ready');
      const object = { path: ${JSON.stringify(file)}, name: 'plan.kestle' };
      for (;;) for (const text of ['new', 'old'])
        await saveFile(object, '<qzfile><diagram>' + text.repeat(500000) + '</diagram></qzfile>', null, true);`,
    );
    // The script lies in the temporary folder, and its import of Vite is resolved from there.
    fs.symlinkSync(path.resolve('node_modules'), path.join(folder, 'node_modules'));
    // Different delays let the kill meet different stages of a save.
    for (const delay of [3, 11, 23]) {
      const writer = spawn(process.execPath, [script], { stdio: ['ignore', 'pipe', 'inherit'], cwd: process.cwd() });
      await new Promise(resolve => writer.stdout.once('data', resolve));
      await new Promise(resolve => setTimeout(resolve, delay));
      // SIGKILL cannot be caught, so the writer has no chance to tidy up.
      writer.kill('SIGKILL');
      await new Promise(resolve => writer.once('exit', resolve));
      // The document itself may be cut short at this moment; it is enough that it or one of its
      // drafts is whole.
      const contents = [read(file), ...(await getFileDrafts(fileObject())).map(draft => draft.data)];
      expect(contents.some(content => content === old || content === next)).toBe(true);
    }
  }, 60_000);
});

describe('what a page may write and delete', () => {
  it.each([
    ['a script', '#!/bin/sh\nrm -rf ~'],
    ['a program', Buffer.from('\x7fELF\x02').toString('base64')],
    ['nothing', ''],
  ])('is no %s', async (_name, data) => {
    await expect(saveFile(fileObject(), data)).rejects.toThrow('Invalid file data');
    await expect(writeFile(file, data, 'utf-8')).rejects.toThrow('Invalid file data');
    // A refused content must not even leave an empty file or a lock behind.
    expect(fs.readdirSync(folder)).toEqual([]);
  });

  it('is a picture given as Base64 text, and plain text in an export', async () => {
    // The PNG signature is followed by the bytes 0 and 255. Treating the data as UTF-8 text
    // anywhere would change them.
    const png = Buffer.from([0x89, 0x50, 0x4e, 0x47, 13, 10, 26, 10, 0, 255]);
    await saveFile({ ...fileObject(), encoding: 'base64' }, png.toString('base64'));
    expect(fs.readFileSync(file)).toEqual(png);
    // There is no expectation here because a refusal would reject and fail the test.
    await writeFile(path.join(folder, 'notes.txt'), 'plain words', 'utf-8');
  });

  it('deletes only files of the editor', async () => {
    fs.writeFileSync(file, 'letters to my mother');
    // Foreign content is left in place without an error, so the caller cannot tell from the
    // promise whether the file is gone.
    await deleteFile(file);
    expect(fs.existsSync(file)).toBe(true);
    fs.writeFileSync(file, document('draft'));
    await deleteFile(file);
    expect(fs.existsSync(file)).toBe(false);
  });
});

describe('drafts', () => {
  // Runs after the outer beforeEach, which has already chosen `file`.
  beforeEach(() => fs.writeFileSync(file, document('stored')));

  it('keep their file, and give a second window another one', async () => {
    const texts = [document('a'), document('c')];
    // Both drafts start at once without a name of their own, so they must end up at numbers 0 and
    // 1 instead of sharing one file.
    const [draftFileName, second] = await Promise.all(texts.map(text => saveDraft(fileObject(), text)));
    expect(await saveDraft({ ...fileObject(), draftFileName }, document('b'))).toBe(draftFileName);
    expect(second).toBe(draftPath(file, 1));
    expect((await getFileDrafts(fileObject())).map(draft => draft.data)).toEqual([document('b'), document('c')]);
  });

  it('are found behind the gaps that closed windows leave, and cleared away when a crash has cut them short', async () => {
    // Number 1 is empty, number 3 is whole, and 0 and 2 are missing. A search that stopped at the
    // first gap would miss the third draft.
    fs.writeFileSync(draftPath(file, 1), '');
    fs.writeFileSync(draftPath(file, 3), document('third'));
    fs.writeFileSync(`${draftPath(file, 3)}.new`, '<qzfi');
    // An age of decades marks the half-written file as left behind, not as a write still going on.
    fs.utimesSync(`${draftPath(file, 3)}.new`, 0, 0);
    expect((await getFileDrafts(fileObject())).map(draft => draft.data)).toEqual([document('third')]);
    // Looking for drafts is what clears away the empty and the unfinished one; no separate call
    // does it.
    expect(fs.readdirSync(folder).sort()).toEqual([path.basename(draftPath(file, 3)), 'plan.kestle']);
  });

  it('whose names begin with "~$" are adopted without replacing another one', async () => {
    fs.writeFileSync(draftPath(file, 0), document('present'));
    // Both drafts have number 0 under their different names, so adopting the earlier one must find
    // it another place.
    fs.writeFileSync(oldDraftPath(file, 0), document('earlier'));
    const drafts = await getFileDrafts(fileObject());
    expect(drafts.map(draft => draft.data).sort()).toEqual([document('earlier'), document('present')]);
  });

  it('of others are theirs until they have been left behind for long', async () => {
    const draftFileName = await saveDraft(fileObject(), document('mine'));
    // Exchanging the program's own id in the file turns the draft into one of another program.
    const theirs = read(draftFileName).replace(settings.programId!, 'somebody');
    fs.writeFileSync(draftFileName, theirs);
    expect(await getFileDrafts(fileObject())).toEqual([]);
    await deleteFile(draftFileName);
    expect(await keepDraft(draftFileName)).toBe(false);
    // Naming a draft of somebody else does not give the right to replace it: the save moves on to
    // number 1.
    const own = await saveDraft({ ...fileObject(), draftFileName }, document('mine'));
    expect([read(draftFileName), own, await keepDraft(own)]).toEqual([theirs, draftPath(file, 1), true]);
    // The argument is computed before the replacement takes effect, so the clock stands two days
    // ahead of the real time. By then the foreign draft counts as left behind and is offered along
    // with the own one.
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 2 * 24 * 3_600_000);
    expect((await getFileDrafts(fileObject())).map(({ path }) => path)).toEqual([draftFileName, own]);
    vi.restoreAllMocks();
  });

  it('are written where no file can be replaced by another', async () => {
    const draftFileName = await saveDraft(fileObject(), document('a'));
    // Makes every rename fail, so the draft has to be updated in some other way.
    const spy = vi.spyOn(fs.promises, 'rename').mockRejectedValue(new Error('exists'));
    await saveDraft({ ...fileObject(), draftFileName }, document('b'));
    spy.mockRestore();
    // Two files remain, the document and its draft; no half-way copy is left over.
    expect([readDraft(draftFileName), fs.readdirSync(folder).length]).toEqual([document('b'), 2]);
  });
});
