import type { AppState } from '@/types'

export interface Migration {
  /** The schema version that a state has afterwards. */
  version: number
  /** Answers the keys of the state that it changes; never throws, and leaves the given state as it is. */
  migrate: (state: AppState) => Partial<AppState>
}

const modules = import.meta.glob<Migration>(['./*.ts', '!./index.ts', '!./*.test.ts'], {
  eager: true,
  import: 'default',
})

/** Every migration, oldest first, collected from the files in this folder. */
export const migrations: readonly Migration[] = Object.values(modules).sort((a, b) => a.version - b.version)

/** The schema version of the states that this application writes. 252 is taken: the next migration is 253. */
export const STORAGE_VERSION = Math.max(...migrations.map(({ version }) => version))
