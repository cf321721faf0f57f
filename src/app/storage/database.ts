import { extend, feature } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { Failure } from '../files/fileTypes';
import { StorageFile } from '../files/StorageFile';
import { findLocalDocuments } from './localDocuments';

/**
 * The browser's database, which all windows of the application share: drafts in "objects", documents and libraries in
 * "files", and what lists show of them in "filesInfo".
 */

const databaseName = 'kestle';
const databaseVersion = 2;
const defaultStore = 'objects';

/** Set in local storage once its documents have been copied into the database. */
const migratedMarker = '.localStorageMigrated';

type OneOrMore<T> = T | T[];
type Done = (() => void) | null;

const listOf = <T>(value: OneOrMore<T>): T[] => (Array.isArray(value) ? value : [value]);

/** All windows of a page wait for the same opening. */
let opening: Promise<IDBDatabase> | null = null;

function createStores(database: IDBDatabase, oldVersion: number): void {
  if (oldVersion < 1) database.createObjectStore('objects', { keyPath: 'key' });
  if (oldVersion < 2) {
    for (const name of ['files', 'filesInfo']) database.createObjectStore(name, { keyPath: 'title' });
    EditorUi.migrateStorageFiles = !!globalThis.isLocalStorage;
  }
}

function openStores(): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open(databaseName, databaseVersion);
    request.onupgradeneeded = event => createStores(request.result, event.oldVersion);
    request.onerror = () => reject(request.error);
    request.onsuccess = () => resolve(request.result);
  });
}

async function openAndMigrate(): Promise<IDBDatabase> {
  const database = await openStores();
  if (EditorUi.migrateStorageFiles) {
    EditorUi.migrateStorageFiles = false;
    try {
      await StorageFile.migrate(database);
      localStorage.setItem(migratedMarker, '1');
    } catch (error) {
      // The documents stay where they are, and are offered from there.
      EditorUi.debug('migrate', error);
    }
  }
  return database;
}

const database = feature<EditorUi>()({
  openDatabase(success: (database: IDBDatabase) => void, error?: Failure): void {
    if (this.database) {
      success(this.database);
      return;
    }
    opening ??= openAndMigrate();
    opening.then(
      opened => {
        this.database = opened;
        const forget = (): void => {
          this.database = null;
          opening = null;
        };
        // Another window may bring a newer version, for which all others have to let go.
        opened.addEventListener('versionchange', () => {
          opened.close();
          forget();
        });
        opened.addEventListener('close', forget);
        success(opened);
      },
      cause => {
        opening = null;
        error?.(cause);
      },
    );
  },

  /** Works on stores in one transaction, which does all of it or nothing. */
  writeDatabase(stores: string[], work: (transaction: IDBTransaction) => void, success?: Done, error?: Failure): void {
    this.openDatabase(opened => {
      try {
        // Otherwise a power failure takes what was written last.
        const transaction = opened.transaction(stores, 'readwrite', { durability: 'strict' });
        let failure: unknown = null;
        transaction.oncomplete = () => success?.();
        transaction.onabort = () => error?.(failure ?? transaction.error);
        try {
          work(transaction);
        } catch (cause) {
          // What it has done until then must not stay.
          failure = cause;
          transaction.abort();
        }
      } catch (cause) {
        error?.(cause);
      }
    }, error);
  },

  readDatabase<T>(
    store: string,
    read: (store: IDBObjectStore) => IDBRequest<T>,
    success: (result: T) => void,
    error?: Failure,
  ): void {
    this.openDatabase(opened => {
      try {
        const request = read(opened.transaction(store, 'readonly').objectStore(store));
        request.onsuccess = () => success(request.result);
        request.onerror = () => error?.(request.error);
      } catch (cause) {
        error?.(cause);
      }
    }, error);
  },

  /** Stores a record, or one in each of several stores. Records without a key have it in a field of their own. */
  setDatabaseItem(
    key: OneOrMore<string> | null,
    data: unknown,
    success?: Done,
    error?: Failure,
    storeName: OneOrMore<string> = defaultStore,
  ): void {
    const keys = key === null ? [] : listOf(key);
    const items = Array.isArray(storeName) ? (data as unknown[]) : [data];
    const stores = listOf(storeName);
    const write = (transaction: IDBTransaction): void => {
      stores.forEach((store, index) => {
        const own = keys[index];
        transaction.objectStore(store).put(own == null ? items[index] : { key: own, data: items[index] });
      });
      // A page that is being left has no time to wait for the answers
      transaction.commit();
    };
    this.writeDatabase(stores, write, success, error);
  },

  removeDatabaseItem(
    key: OneOrMore<string>,
    success?: Done,
    error?: Failure,
    storeName: OneOrMore<string> = defaultStore,
  ): void {
    const keys = listOf(key);
    const stores = listOf(storeName);
    const remove = (transaction: IDBTransaction): void => {
      for (const [index, store] of stores.entries()) transaction.objectStore(store).delete(keys[index]);
    };
    this.writeDatabase(stores, remove, success, error);
  },

  getDatabaseItem(key: string, success: (record?: any) => void, error?: Failure, storeName = defaultStore): void {
    this.readDatabase(storeName, store => store.get(key), success, error);
  },

  /** All records of a store in the order of their keys. */
  getDatabaseItems(success: (records: any[]) => void, error?: Failure, storeName = defaultStore): void {
    this.readDatabase(storeName, store => store.getAll(), success, error);
  },

  getDatabaseItemKeys(success: (keys: IDBValidKey[]) => void, error?: Failure, storeName = defaultStore): void {
    this.readDatabase(storeName, store => store.getAllKeys(), success, error);
  },

  /** Documents and libraries that lie in local storage; null once they are in the database. */
  getLocalStorageFileNames(): string[] | null {
    if (localStorage.getItem(migratedMarker) === '1' && urlParams.forceMigration !== '1') return null;
    return findLocalDocuments().map(({ title }) => title);
  },

  // Local storage, for windows without a database

  getLocalData(key: string, success: (text: string | null) => void): void {
    success(localStorage.getItem(key));
  },

  /** Throws when the storage is full. */
  setLocalData(key: string, text: string, success?: Done): void {
    localStorage.setItem(key, text);
    success?.();
  },

  /** Removes a stored document, wherever it is kept. */
  removeLocalData(key: string, success?: Done, error?: Failure): void {
    const removeLocally = (): void => {
      localStorage.removeItem(key);
      success?.();
    };
    this.removeDatabaseItem([key, key], removeLocally, cause => (this.database ? error?.(cause) : removeLocally()), [
      'files',
      'filesInfo',
    ]);
  },
});

type Database = typeof database;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Database {
    /** Null until it is opened, and where the browser offers none: documents are then kept in local storage. */
    database: IDBDatabase | null;
  }
  namespace EditorUi {
    /** The documents in local storage are still to be copied into the database. */
    let migrateStorageFiles: boolean;
  }
}
extend(EditorUi, database);
EditorUi.prototype.database = null;
EditorUi.migrateStorageFiles = false;
