/** Every name under which this application keeps something on the device. */
export const storageNames = {
  localPrefix: 'kvr:',
  databases: {
    main: 'rigsheet-editor',
    sync: 'rigsheet-sync',
    baselines: 'rigsheet-sync-baselines',
    appSettings: 'rigsheet-app-settings',
    catalog: 'rigsheet-catalog',
    keyValues: 'rigsheet-key-values',
  },
  broadcastChannel: 'rigsheet-state',
} as const

type CloseDatabase = () => void | Promise<void>
const closers = new Map<string, CloseDatabase>()

/** A database that stays open blocks its own deletion, so each module that opens one says how to close it. */
export function registerDatabaseCloser(name: string, close: CloseDatabase): void {
  closers.set(name, close)
}

export async function closeAllDatabases(): Promise<void> {
  await Promise.allSettled([...closers.values()].map(async (close) => close()))
}
