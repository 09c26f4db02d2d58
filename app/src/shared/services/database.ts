import { type DBSchema, type IDBPDatabase, type OpenDBCallbacks, openDB, type StoreNames } from 'idb'
import { registerDatabaseCloser } from './storageNames'

export interface Database<Schema extends DBSchema> {
  /** Opens the database, or answers the connection that stands. */
  open(): Promise<IDBPDatabase<Schema>>
  /** The open connection, for work that cannot wait because the page is going away. */
  current(): IDBPDatabase<Schema> | null
  close(): Promise<void>
}

/**
 * One shared connection to a database of this application. It gives way when another tab upgrades or deletes
 * the database, and opens again at the next use.
 */
export function createDatabase<Schema extends DBSchema>(
  name: string,
  version: number,
  upgrade: NonNullable<OpenDBCallbacks<Schema>['upgrade']>,
  /** Stores that older versions may lack, whatever their number: `upgrade` then runs once more. */
  neededStores: readonly StoreNames<Schema>[] = [],
): Database<Schema> {
  let opening: Promise<IDBPDatabase<Schema>> | null = null
  let connection: IDBPDatabase<Schema> | null = null

  const forget = () => {
    opening = null
    connection = null
  }
  const close = async () => {
    const waiting = opening
    forget()
    const opened = await waiting?.catch(() => null) // a failed opening left nothing to close
    opened?.close()
  }
  const callbacks: OpenDBCallbacks<Schema> = { upgrade, blocking: () => void close(), terminated: forget }
  const connect = async () => {
    const opened = await openAnyVersion()
    if (neededStores.every((store) => opened.objectStoreNames.contains(store))) return opened
    opened.close()
    return openDB<Schema>(name, opened.version + 1, callbacks)
  }
  const openAnyVersion = async () => {
    try {
      return await openDB<Schema>(name, version, callbacks)
    } catch (error) {
      // A newer version of the application has been here. Its stores are a superset of the known ones.
      if ((error as Error).name !== 'VersionError') throw error
      return await openDB<Schema>(name, undefined, callbacks)
    }
  }
  const open = () => {
    if (opening) return opening
    const attempt: Promise<IDBPDatabase<Schema>> = connect().then(
      (opened) => {
        if (opening === attempt) connection = opened
        return opened
      },
      (error: unknown) => {
        if (opening === attempt) forget()
        throw error
      },
    )
    opening = attempt
    return attempt
  }

  registerDatabaseCloser(name, close)
  return { open, close, current: () => connection }
}
